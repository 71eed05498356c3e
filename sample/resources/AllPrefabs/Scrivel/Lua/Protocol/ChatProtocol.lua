-- The messages of the chat.
ChatProtocol = {lines = {}}

function ChatProtocol.RegisterProtocols()
    network.listeners[20001] = function(buffer)
        table.insert(ChatProtocol.lines, buffer:ReadString())
    end
end
