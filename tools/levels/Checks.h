#pragma once

class GeneratedLevel;

/// Measures a level, prints the figures and tells whether all rules are kept.
bool CheckLevel(const GeneratedLevel& level);
