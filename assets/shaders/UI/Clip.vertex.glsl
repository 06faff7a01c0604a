out vec4 clipPlaces01;
out vec4 clipPlaces23;

// From -1 to 1 across the region.
vec2 ClipPlace(vec2 position, vec4 range, vec2 turn) {
    vec2 turned = vec2(position.x * turn.y - position.y * turn.x, position.x * turn.x + position.y * turn.y);
    return turned * range.zw + range.xy;
}

void SetClipping(vec2 position) {
    clipPlaces01 = vec4(ClipPlace(position, _ClipRange0, _ClipArgs0.zw), ClipPlace(position, _ClipRange1, _ClipArgs1.zw));
    clipPlaces23 = vec4(ClipPlace(position, _ClipRange2, _ClipArgs2.zw), ClipPlace(position, _ClipRange4, _ClipArgs3.zw));
}
