/*
 * Checks that Portuguese texts reach the right entries, that an incomplete translation falls back
 * to Spanish as a whole, and that the real list has all three languages.
 */
import { expect, test } from 'vitest'
import { addPortugueseTexts, NOVEDADES, type Novedad, textoDeNovedad } from './novedades.ts'

const entry = (more: Partial<Novedad>): Novedad => ({
  ...{ version: 'Mayo 2026', fecha: 'Antes', fecha_en: 'Earlier', icon: 'EyeIcon' },
  ...{ titulo: 'Cheques', titulo_en: 'Checks', resumen: 'Los ves.', resumen_en: 'You see them.' },
  ...{ items: ['Uno.'], items_en: ['One.'] },
  ...more,
})

test('if two entries have the same title, each gets the Portuguese translation with as many points', () => {
  const [short, long] = [entry({}), entry({ items: ['Uno.', 'Dos.'] })]
  const portuguese = (...items_pt: string[]) => ({
    Cheques: { titulo_pt: 'Cheques', resumen_pt: 'Você os vê.', items_pt },
  })
  // The one-point entry has to pass over the first table, which offers two points, and take 'Um.'
  // from the second.
  addPortugueseTexts([short, long], [portuguese('Um.', 'Dois.'), portuguese('Um.')])
  expect([short, long].map((one) => textoDeNovedad(one, 'pt').items)).toEqual([['Um.'], ['Um.', 'Dois.']])
})

test('an entry whose Portuguese translation is incomplete is completely in Spanish', () => {
  expect(textoDeNovedad(entry({ titulo_pt: 'Cheques', items_pt: ['Um.'] }), 'pt')).toEqual({
    fecha: 'Antes',
    titulo: 'Cheques',
    resumen: 'Los ves.',
    items: ['Uno.'],
  })
})

test('every entry exists in the three languages', () => {
  for (const one of NOVEDADES) {
    const texts = ['es', 'en', 'pt'].map((language) => textoDeNovedad(one, language))
    // A missing Portuguese translation would repeat the Spanish `resumen` and leave only two
    // different texts.
    expect(new Set(texts.map(({ resumen }) => resumen)).size).toBe(3)
    expect(new Set(texts.map(({ items }) => items.length)).size).toBe(1)
  }
})
