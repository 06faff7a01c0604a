#pragma once

#include <string>

// `input` with an asterisk in place of each word that nobody should read. The resource "filter_words" names them, one
// regular expression a line; without it nothing is changed.
std::string FilterBadWords(const std::string& input);
