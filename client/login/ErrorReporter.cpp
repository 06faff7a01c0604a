/*
 * Remembers errors by their stack, or by their text when they have no stack, and tells whether one
 * is new.
 */
#include "login/ErrorReporter.h"

std::set<std::string> ErrorReporter::_logSet;

bool ErrorReporter::HandleLog(const engine::Log::Entry& entry) {
    return _logSet.insert(entry.Stack.IsEmpty() ? entry.Text : entry.Stack.Text()).second;
}
