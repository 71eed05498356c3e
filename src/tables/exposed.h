#pragma once

// What scripts, templates and calls by name reach of the data tables.
void ExposeTables();
