/*
 * Checks the grid's layout by measuring where the headings and cards really are, so it needs an
 * environment that computes CSS layout. Each case renders widgets at a fixed width, and `rowsAt`
 * turns their positions into a string with a space between rows.
 */
import { expect, test } from 'vitest'
import type { WidgetSource } from '#core/api/widgetRecords.ts'
import { fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { SectionWidgetGroup } from './SectionWidgetGroup.tsx'
import { sampleWidget } from './widgets.fixture.ts'

const span = (columnas: number) => ({ distribucion: { columnas } })
const PANEL = [{ grupo: 'P' }, { grupo: 'P', grupo_panel: true }]

/** Returns the headings and cards (a, b, c…) row by row. A row has the elements with the same top edge. */
async function rowsAt(width: number, sources: WidgetSource[]) {
  fakeServer()
  const widgets = sources.map((fuente, index) => {
    const id = 'abcdef'.charAt(index)
    return { ...sampleWidget('kpi', id, { valor: 1 }, fuente), id, ancho: 1 as const }
  })
  const { container } = await renderScreen(
    <div style={{ width }}>
      <SectionWidgetGroup preview widgets={widgets} />
    </div>,
  )
  // `Map.groupBy` keeps the order of first appearance, so rows and their elements stay in document
  // order. Headings inside a card are left out.
  const rows = Map.groupBy(
    container.querySelectorAll('h2:not([data-widget] *), [data-widget]'),
    (box) => box.getBoundingClientRect().top,
  )
  const nameOf = (box: Element) =>
    (document.getElementById(box.getAttribute('aria-labelledby') ?? '') ?? box).textContent
  return [...rows.values()].map((row) => row.map(nameOf).join('')).join(' ')
}

// The widths 820, 819 and 559 give three, two and one default cards per row. At 819, a span of 6
// takes one column and 7 takes both. A span of 40 is limited to 12 and fills the row. 'A ' is
// trimmed and joins 'A', while ' ' counts as no group.
test.each<[number, WidgetSource[], string]>([
  [820, [{}, {}, {}, span(8), span(8)], 'abc d e'],
  [819, [{}, span(6), span(7), {}], 'ab c d'],
  [559, [{}, {}], 'a b'],
  [820, [{}, { distribucion: { nueva_fila: true } }, {}], 'a bc'],
  [820, [span(40), {}, {}, {}, {}], 'a bcd e'],
  [820, [{ grupo: 'A' }, { grupo: 'A ' }, { grupo: ' ' }, { grupo: 'A' }], 'A abc A d'],
  [820, [...PANEL, {}], 'P ab c'],
])('a grid %i wide lays %j out as "%s"', async (width, sources, rows) => {
  expect(await rowsAt(width, sources)).toBe(rows)
})
