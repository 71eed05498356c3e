#pragma once

// What scripts, templates and calls by name reach of the game. Each folder has an exposed.cpp with its part.
void ExposeGame();

void ExposeActors();
void ExposeAssets();
void ExposeCore();
void ExposeFeatures();
void ExposeNet();
void ExposeSdk();
void ExposeTables();
void ExposeWorld();
