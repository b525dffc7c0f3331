/*
 * Takes the three folder paths from macros that the build must define.
 */
#include "support/Folders.h"

const char* const kBuiltResources = RESOURCES;
const char* const kSourceFolder = SOURCES;
const char* const kTestData = TEST_DATA;
