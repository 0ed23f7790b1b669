/*
 * Checks the translated texts of all areas together, as mistakes between areas do not show inside
 * a single one. The areas are gathered from the texts folder and flattened into lists of keys,
 * which the tests compare with an inventory of shared names and with each other. The tests cover
 * complete key groups, duplicate keys, matching placeholders and consistent Portuguese phrases.
 * Most expect an empty list, so a failure prints the offending entries.
 */
import { expect, test } from 'vitest'
import inventory from '#tests/fixtures/text-keys.json' with { type: 'json' }
import type { AreaTexts } from './translate.ts'

/**
 * Vite's glob loads every module of the folder at once, so a new area is covered without being
 * registered here. Each export is treated as an area, so those modules should export nothing else.
 */
const areas = Object.values(import.meta.glob<Record<string, AreaTexts>>('./texts/*.ts', { eager: true })).flatMap(
  (module) => Object.values(module),
)
/**
 * The inventory groups names by area; area "perm" with name "exportar" becomes "perm.exportar",
 * the form the texts use.
 */
const vocabulary = Object.entries(inventory).flatMap(([area, names]) => names.map((name) => `${area}.${name}`))
const sharedKeys = areas.flatMap((area) => Object.keys(area.keys ?? {}))
const ownKeys = areas.flatMap((area) => Object.keys(area.own ?? {}))
/**
 * The part before the first dot: "permd.exportar" gives "permd", which is a different group from
 * "perm".
 */
const prefix = (key: string) => key.split('.')[0]

test("an area has either all or none of the shared vocabulary's keys with a given prefix, and no unknown ones", () => {
  // Only prefixes that some area has begun are demanded, so a part of the vocabulary that nobody
  // uses yet does not fail the test.
  const begun = new Set(sharedKeys.map(prefix))
  // Comparing sorted lists catches three mistakes at once: a missing key, an unknown key and a key
  // defined twice. Keys are pooled from all areas, so a group may be divided between them as long
  // as it is complete in total.
  expect(sharedKeys.toSorted()).toEqual(vocabulary.filter((key) => begun.has(prefix(key))).sort())
})

test('our own keys repeat neither the shared vocabulary nor each other', () => {
  // indexOf finds the first occurrence, so a repeated key is reported from its second appearance
  // on.
  expect(ownKeys.filter((key, index) => vocabulary.includes(key) || ownKeys.indexOf(key) < index)).toEqual([])
})

test('every text exists in three languages, with the same placeholders and a real ellipsis', () => {
  // Sorting lets a translation put its placeholders in another order. A text without any becomes
  // the string "undefined", which equals that of other texts without any. Forms with bars, such as
  // {n|row|rows}, do not match the pattern, so their words are free to differ by language.
  const placeholders = (text: string) => String(text.match(/\{\w+\}/g)?.sort())
  // Each row is compared with its first text, the Spanish one. An empty text is faulty too, and so
  // are three dots in place of the single character "…".
  const faulty = areas
    .flatMap((area) => Object.entries({ ...area.keys, ...area.own }))
    .filter(([, row]) =>
      row.some((text) => !text || text.includes('...') || placeholders(text) !== placeholders(row[0])),
    )
  expect(faulty).toEqual([])
})

test('a phrase has the same Portuguese translation in every area', () => {
  const phrases = areas.flatMap((area) => Object.entries(area.phrases ?? {}))
  // A Map keeps the last translation of a repeated phrase.
  const last = new Map(phrases)
  // Any earlier entry that differs from that last translation is listed. Which of the two is right
  // is for the reader to decide; the test only shows that they disagree.
  expect(phrases.filter(([es, pt]) => last.get(es) !== pt)).toEqual([])
})
