import { useState } from 'react'
import { expect, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { render, renderHook } from 'vitest-browser-react'
import { LazyNovedadesPanel } from '#core/updates/LazyNovedadesPanel.tsx'
import { NovedadesButton } from '#core/updates/NovedadesButton.tsx'
import { useNovedadesUnread } from '#core/updates/useNovedadesUnread.ts'
import { setLanguage } from '#locale/language.ts'
import { NOVEDADES } from './novedades.ts'

function Opener() {
  const [open, setOpen] = useState(false)
  const { hayNuevas, marcarVistas } = useNovedadesUnread('ana')
  return (
    <>
      <NovedadesButton hayNuevas={hayNuevas} onClick={() => setOpen(true)} />
      <LazyNovedadesPanel open={open} onOpenChange={setOpen} nuevas={hayNuevas} onVistas={marcarVistas} />
    </>
  )
}

test('the notes are marked as read for this user when the panel closes, and the panel opens with the list again', async () => {
  const [newest] = NOVEDADES
  const panel = page.getByRole('dialog')
  const others = await renderHook(() => [useNovedadesUnread('ana').hayNuevas, useNovedadesUnread().hayNuevas])
  await render(<Opener />)

  await page.getByRole('button', { name: 'Novedades Nuevo' }).click()
  await expect.element(panel).toMatchTextContent('Sin ver')
  await panel.getByRole('button', { name: newest.titulo, exact: false }).click()
  await expect.element(panel).not.toMatchTextContent('Sin ver')
  setLanguage('pt')
  await expect.element(panel.getByRole('heading', { name: newest.titulo_pt })).toBeVisible()
  expect(others.result.current).toEqual([true, true])

  await userEvent.keyboard('{Escape}')
  const opener = page.getByRole('button', { name: 'Novidades', exact: true })
  await expect.element(opener).toHaveFocus()
  expect(others.result.current).toEqual([false, true])
  expect(localStorage.getItem('brivok.novedades.v585.ana')).toBe('1')

  await opener.click()
  await expect
    .element(panel.getByRole('button', { name: newest.titulo_pt, exact: false }))
    .not.toMatchTextContent('Novo')
})

test('without storage there is no badge, because it could never be removed', async () => {
  vi.spyOn(Storage.prototype, 'getItem').mockImplementation(() => {
    throw new Error('denied')
  })
  expect((await renderHook(() => useNovedadesUnread())).result.current.hayNuevas).toBe(false)
})
