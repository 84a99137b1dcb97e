"""Draws every picture anew: python3 pictures"""
import parts, icons, items, cards, places
