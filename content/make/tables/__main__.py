"""Writes the tables of the master data, the notices and the scenes from content/world.

    python3 content/make/tables
"""
import fighting
import goods
import growth
import notices
import people
import quests
import scenes
import settings
import town

for part in (settings, growth, people, fighting, goods, quests, town, notices, scenes):
    part.make()
