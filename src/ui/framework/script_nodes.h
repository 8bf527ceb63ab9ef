#pragma once
// Nodes of the scene in the hands of scripts:
//
//     self.cs:getGameObject(3):setActive(false)
//     node:setLocalPosition({ x = 0, y = 20, z = 0 })
#include "serialization/fields.h"

const Record& scriptNodes();  ///< what scripts see of a node
void offerNodesToScripts();
