// Umbrella header for writing networked objects.
#pragma once

#include "engine/net/FixedText.h"
#include "engine/net/NetworkBehaviour.h"
#include "engine/net/NetworkCall.h"
#include "engine/net/NetworkList.h"
#include "engine/net/NetworkManager.h"
#include "engine/net/NetworkVariable.h"
