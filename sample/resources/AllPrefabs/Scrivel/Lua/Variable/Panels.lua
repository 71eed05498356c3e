-- The numbers of the panels.
ENUM_PANEL_MAIN = 109
