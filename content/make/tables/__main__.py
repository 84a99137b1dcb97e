"""Writes the tables of the master data, the notices and the scenes from content/world.

    python3 content/make/tables
    python3 content/make/tables --check   fails when one of them is not as it would be written

Both name the texts that have no translation, and the translations that have no text.
"""
import fighters
import fighting
import goods
import growth
import ids
import notices
import people
import quests
import scenes
import settings
import tasks
import town
import tutorials
import voyages
from source import compare_languages

for part in (ids, settings, growth, people, fighting, fighters, goods, quests, town, tasks, notices,
             scenes, tutorials, voyages):
    part.make()
compare_languages()
