"""Draws every picture anew: python3 pictures. Needs Debian's python3-shapely and python3-numpy."""
import parts, frames, icons, items, cards, places
import casino, garden, maps, flags, invitations, small, goods, gear, signs, skills
import filters
