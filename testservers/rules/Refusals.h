#pragma once

// What players read who are refused for a reason that several rules know.
namespace TestServers::Refusals {
constexpr const char* IsTaken = "다른 사람이 먼저 가져갔습니다.";
constexpr const char* IsFull = "자리가 모자라 더 넣을 수 없습니다.";
constexpr const char* LacksMaterials = "재료가 모자랍니다.";
constexpr const char* IsNotAllowed = "땅의 주인이 허락하지 않은 일입니다.";
constexpr const char* IsOthersWork = "다른 사람이 맡긴 제작입니다.";
constexpr const char* IsNotHisPet = "내 동물이 아닙니다.";
}
