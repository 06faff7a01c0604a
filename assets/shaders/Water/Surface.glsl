// A little nearer than the ground, which lies at the same height.
vec4 OnGround(vec4 place) { return place - vec4(0.0, 0.0, 0.00002 * place.w, 0.0); }
