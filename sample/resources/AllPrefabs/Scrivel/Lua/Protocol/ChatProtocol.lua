-- The messages of the chat.
ChatProtocol = {lines = {}, KEPT_LINES = 5, LONGEST_TEXT = 255}

local SAY, SAID = 11032, 22025

-- A text; or the file of a voice message, with its milliseconds.
function ChatProtocol.Say(text, voice, length)
    network.Send(SAY, function(message)
        message:WriteStringByByte(text)
        message:WriteStringByByte(voice or "")
        message:WriteInt(length or 0)
    end)
end

function ChatProtocol.RegisterProtocols()
    network.listeners[SAID] = function(body)
        local lines = ChatProtocol.lines
        table.insert(lines, {
            name = body:ReadStringByByte(), text = body:ReadStringByByte(), voice = body:ReadStringByByte(), length = body:ReadInt(),
        })
        if #lines > ChatProtocol.KEPT_LINES then table.remove(lines, 1) end
        Chat.Take(lines[#lines])
    end
end
