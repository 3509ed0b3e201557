#pragma once

void RegisterEditor(); // and what maps need of it in the game
