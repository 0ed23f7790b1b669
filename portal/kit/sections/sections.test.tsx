/*
 * Checks the state that the parts of a section share: texts and runs reported to the assistant,
 * the room kept for it on a page, stored filters and the hidden period filter. Those who report to
 * the assistant and those who read meet only through a section id, in state that outlives a test.
 * The tests that use it therefore have section ids of their own. Results that arrive through a
 * later render are polled.
 */
import { type ReactNode, useState } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { render, renderHook } from 'vitest-browser-react'
import { AssistantSpacer, assistantHeight } from './AssistantSpacer.tsx'
import { SectionFilterContext, useHideSectionPeriod } from './SectionFilterContext.ts'
import * as context from './sectionContext.ts'
import { filterStorageKey, readStoredFilters, saveFilters, withUrlFilters } from './storedFilters.ts'

const { getSectionContext, setSectionContextText, setSectionSelection } = context

test('descriptions are cleaned, joined in the order in which they were registered, and limited in length', () => {
  setSectionContextText('texts', 'a', ' Vista:\r\n[caja]\u00a0')
  setSectionContextText('texts', 'b', 'B')
  expect(getSectionContext('texts').contexto).toBe('Vista: caja | B')
  // A text that is blank after cleaning gives up its place, so the next text of `a` goes behind
  // `B`. The limit covers the joined text: `B | ` takes 4 of 600 characters and leaves 596.
  setSectionContextText('texts', 'a', '[ ]\n')
  setSectionContextText('texts', 'a', 'A'.repeat(600))
  expect(getSectionContext('texts').contexto).toBe(`B | ${'A'.repeat(596)}`)

  const before = getSectionContext('texts')
  // Neither call changes the cleaned text of this section, so the very same object must come back,
  // not just an equal one.
  setSectionContextText('texts', 'b', ' B ')
  setSectionContextText('elsewhere', 'b', 'C')
  expect(getSectionContext('texts')).toBe(before)
})

test('a run is named once even if several widgets show it, and one that is still loading makes the section pending', () => {
  setSectionSelection('runs', 'a', 'r1')
  // The flag has no effect while the widget names a run. Below, the same flag without a run makes
  // the section pending.
  setSectionSelection('runs', 'b', 'r1', true)
  const contexto = { selecciones: [{ tipo: 'conciliacion', corrida: 'r1' }] }
  expect(getSectionContext('runs')).toStrictEqual({ contexto, pendiente: false })
  setSectionSelection('runs', 'a', 'r1', false, 'Banco')
  setSectionSelection('runs', 'b', undefined, true)
  expect(getSectionContext('runs')).toEqual({ contexto: { ...contexto, texto: 'Banco' }, pendiente: true })
})

test('the assistant shows the description of a screen, with names in place of ids, until the screen unmounts', async () => {
  const assistant = await renderHook(() => context.useSectionContextText('stock'))
  const screen = await renderHook((text?: string) =>
    context.useDescribeToAssistant('stock', text, { Vista: 'Catálogo' }),
  )
  // Only the value of the field `Vista` is replaced. The same word in the quoted search stays as
  // typed, and the stored context keeps the id.
  await screen.rerender('Vista: catalogo · Búsqueda: "catalogo"')
  await expect.poll(() => assistant.result.current).toBe('Vista: Catálogo · Búsqueda: "catalogo"')
  expect(getSectionContext('stock').contexto).toBe('Vista: catalogo · Búsqueda: "catalogo"')
  await screen.unmount()
  await expect.poll(() => assistant.result.current).toBeUndefined()
})

test('the end of a page does not move when the assistant above it collapses', async () => {
  await render(
    <div data-testid="page" style={{ height: 200, overflow: 'auto' }}>
      <div style={{ height: 300 }} />
      <AssistantSpacer />
    </div>,
  )
  const scroller = page.getByTestId('page').element()
  assistantHeight.set(464)
  await expect.poll(() => scroller.scrollHeight).toBe(700)
  // The spacer adds 400 pixels to the 300 of content, so 500 is the end for a box of 200. If the
  // 400 vanished at once, the browser would pull the position back to 100.
  scroller.scrollTop = 500
  assistantHeight.set(64)
  await expect.poll(() => scroller.style.scrollPaddingBottom).toBe('')
  expect(scroller.scrollTop).toBe(500)
  // The visible part now ends at 250, within the 300 pixels of content, so the spacer can shrink
  // without moving anything in view.
  scroller.scrollTop = 50
  await expect.poll(() => scroller.scrollHeight).toBe(300)
})

test('each tab stores its own non-empty filters, and the investment account is kept only in the URL', () => {
  const key = filterStorageKey({ id: 's1', widgets: [] }, 'Año 1')
  expect(key).toBe('brivok.filtros.s1.vista.A%C3%B1o%201')
  expect(filterStorageKey({ id: 's1', widgets: [{ tipo: 'inversiones' }] }, 'Año 1')).toBe('brivok.filtros.s1')

  const values = withUrlFilters({ periodo: '7d' }, new URLSearchParams('cuenta_inversiones=c1'))
  expect(values).toEqual({ periodo: '7d', cuenta_inversiones: 'c1' })
  saveFilters(key, { ...values, buscar: '' })
  expect(localStorage.getItem(key)).toBe('{"periodo":"7d"}')

  localStorage.setItem(key, '{"mes":"2026-01","comercio":{},"moneda_inversiones":"USD"}')
  expect(readStoredFilters(key)).toEqual({ mes: '2026-01' })
  saveFilters(key, { buscar: '' })
  expect(localStorage.getItem(key)).toBeNull()
})

function Section({ children }: { children?: ReactNode }) {
  const [hidden, setHidePeriod] = useState(false)
  return (
    <SectionFilterContext value={{ setHidePeriod }}>
      {hidden ? 'hidden' : 'shown'}
      {children}
    </SectionFilterContext>
  )
}

function Agenda() {
  useHideSectionPeriod(true)
  return null
}

test('the period filter is back after the workspace that hid it has unmounted', async () => {
  const screen = await render(
    <Section>
      <Agenda />
    </Section>,
  )
  expect(screen.container.textContent).toBe('hidden')
  // The same `Section` stays mounted and keeps its state, so the period is shown again only if the
  // hook resets it on unmounting.
  await screen.rerender(<Section />)
  expect(screen.container.textContent).toBe('shown')
})
