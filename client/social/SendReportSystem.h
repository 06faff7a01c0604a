#pragma once

#include "core/GameSystem.h"

// Problem reports.
class SendReportSystem : public GameSystem<SendReportSystem> {};
