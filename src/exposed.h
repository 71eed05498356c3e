#pragma once

// What scripts, templates and calls by name reach of the game. Each folder has an exposed.cpp with its part.
void ExposeGame();

void ExposeActors();
void ExposeAssets();
void ExposeAudio();
void ExposeBehaviour();
void ExposeCombat();
void ExposeCore();
void ExposeEffects();
void ExposeFeatureManagers();
void ExposeFeatures();
void ExposeFilms();
void ExposeLookups();
void ExposeModels();
void ExposeNet();
void ExposeScene();
void ExposeScripting();
void ExposeSdk();
void ExposeShell();
void ExposeStory();
void ExposeTables();
void ExposeToolHelpers();
void ExposeUi();
void ExposeUiHud();
void ExposeUiWidgets();
void ExposeUiLists();
void ExposeUpdate();
void ExposeWorld();
