-- The season in the world; the first patch changes it.
SEASON = "冬"
