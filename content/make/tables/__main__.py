"""Writes the tables of the master data from content/world.

    python3 content/make/tables
"""
import fighting
import goods
import growth
import people
import quests
import settings
import town

for part in (settings, growth, people, fighting, goods, quests, town):
    part.make()
