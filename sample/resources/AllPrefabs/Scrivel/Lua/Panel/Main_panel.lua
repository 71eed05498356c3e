-- The main screen.
Main_panel = {}

function Main_panel.Start()
end
