// Where tests find what the program reads, the repository, and data of their own.
#pragma once

extern const char* const kBuiltResources;
extern const char* const kSourceFolder;
extern const char* const kTestData;
