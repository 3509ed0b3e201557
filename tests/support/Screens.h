#pragma once

class GameObject;

/// The two screens by which the interface is judged, filled as in the middle of a battle.
GameObject& OpenBattleScreen();
GameObject& OpenDeploymentScreen();
