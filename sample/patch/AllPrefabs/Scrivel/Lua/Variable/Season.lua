-- What time of the year it is in the world; the first patch changes it.
SEASON = "春"
