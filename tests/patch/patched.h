#pragma once

#include <cstdint>
#include <functional>
#include <string>
#include <string_view>

#include "engine/motion/flow.h"

enum class Weather { Sun, Rain };

// Methods of every kind of parameter and result, for the patches of the tests.
struct Shop {
    int level = 3;
    std::int64_t Price(int building, bool repair);
    std::int64_t Price(std::int64_t building);
    std::int64_t Total();  // calls Price in this very file
    std::string Greet(const std::string& name, std::string_view title) const;
    std::string Sign() const;
    float Scale(float a, double b);
    Shop* Next(Shop* other);
    Weather Forecast(Weather today);
    void OnDone(std::function<void()> call);
    static int Count(int a);
    virtual ~Shop() = default;
    virtual int Virtual();
    static Shop& Instance();
    Flow<int> Deliver(int count);  // a frame for each
};
Flow<int> orderFrom(Shop& shop);
