"""Small pictures of meshes, seen from the front."""
import subprocess

from geometry import cross, norm, rgb, sub

LIGHT = norm((.35, .7, .6))
OWN = {'materials/people/skin': '#E0B08A', 'materials/people/hair': '#8A6140'}


def draw(path, area, size, geometries):
    """`area`: left, bottom, width and height in world units."""
    left, bottom, width, height = area
    faces = []
    for corners, colour, dye, _ in (triangle for geometry in geometries for triangle in geometry.triangles):
        normal = norm(cross(sub(corners[1], corners[0]), sub(corners[2], corners[0])))
        if normal[2] <= 0 or max(corner[1] for corner in corners) < bottom:
            continue
        if dye in OWN:  # its grey says how light it is
            colour = [part * 2 * tone for part, tone in zip(rgb(OWN[dye]), colour)]
        light = .72 + .4 * max(0, sum(a * b for a, b in zip(normal, LIGHT)))
        fill = '#' + ''.join(f'{max(0, min(255, round(part * light * 255))):02x}' for part in colour)
        # Whoever faces us has his right hand on our left.
        points = ' '.join(f'{-x - left:.2f},{bottom + height - y:.2f}' for x, y, _ in corners)
        faces.append((sum(corner[2] for corner in corners), f'<polygon points="{points}" fill="{fill}" stroke="{fill}" stroke-width=".3"/>'))
    svg = f'<svg xmlns="http://www.w3.org/2000/svg" width="{size}" height="{size}" viewBox="0 0 {width} {height}">'
    svg += ''.join(face for _, face in sorted(faces)) + '</svg>'
    subprocess.run(['rsvg-convert', '-o', path], input=svg.encode(), check=True)
