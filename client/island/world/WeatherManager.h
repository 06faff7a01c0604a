/*
 * Keeps the current weather and whether the view is indoors, and what is playing and falling
 * because of them. Callers set either one; the private methods compare with the remembered sound
 * and effect and replace only what differs. Parameters are found by the number of the weather.
 */
#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "core/KSingleton.h"
#include "render/particles/ParticleType.h"
#include "sound/SoundTypes.h"

// Shows and plays the weather that the server tells of.
class WeatherManager : public KSingleton<WeatherManager> {
public:
    // From Sunny on, the values are indices into _weatherParameters and into the names in the
    // source file, so all three must keep the same order.
    enum class Weather {
        Invalid = -1,
        Sunny,
        Cloudy,
        Rainy,
        HeavyRainy,
        Snowy,
        HeavySnowy,
        VolcanicAsh,
    };
    REFLECTED_MEMBER_ENUM(Weather)

    struct WeatherParameter {
        AudioClipType SoundEvent;
        ParticleType Particle;
        float Cloudiness = 0;  // of the sky, from 0 to 1
        REFLECTED
    };

    static Weather GetWeatherFromString(std::string_view text);  // as messages have it: "heavy_rainy"
    Weather CurWeather() const { return _curWeather; }
    // Null for Invalid and for a weather that has no entry.
    const WeatherParameter* GetWeatherParameter(Weather weather) const;

    void SetWeather(std::string_view text);
    void SetWeather(Weather weather);
    // Applies the parameters again, though the weather is the same.
    void RefreshWeather() { SetWeather(_curWeather); }
    void SetIndoors(bool isIndoors);  // where the view is

    REFLECTED_COMPONENT(WeatherManager)

protected:
    void OnAwake() override;

private:
    engine::Routine SetCloudiness(float target);
    void SetWeatherSound(const std::string& sound);
    void ShowWeather();
    void SetWeatherEffect(const std::string& path);
    static void SetWeatherFullscreenEffect(Weather weather);

    float _weatherChangeTransitionTime = 2;
    std::vector<WeatherParameter> _weatherParameters;  // by weather
    ParticleType _waterFogParticle;                    // over swamps
    float _fadeOutDuration = 2;                        // of sounds
    Weather _curWeather = Weather::Sunny;
    bool _isIndoors = false;
    // 0 while there is none.
    int _weatherParicleId = 0;
    // The effect last asked for; empty for none.
    std::string _weatherPariclePath;
    std::string _currentSoundEvent;
    std::uint32_t _soundInstanceId = 0;
};
