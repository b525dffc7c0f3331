// The folders of the built resources, the repository and the test data.
#pragma once

extern const char* const kBuiltResources;
extern const char* const kSourceFolder;
extern const char* const kTestData;
