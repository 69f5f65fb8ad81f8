#pragma once

// The language that the phone is set to, by its number there: 10 is English; 42 stands for every other.
int systemLanguage();
