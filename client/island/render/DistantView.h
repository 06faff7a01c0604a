#pragma once

// The world from farther away, for as long as the player arranges something on it. He can't zoom meanwhile.
class DistantView {
public:
    explicit DistantView(float zoom) : _zoom(zoom) {}

    void SetZoomOutMode(bool enable);  // off: as close as before

private:
    const float _zoom;
    bool _isZoomOut = false;
    float _prevZoom = 1;
};
