import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { path, post } from '#core/api/call.ts'
import { restDuring } from '#core/api/sessionMoves.ts'
import { failing, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConfirmDialogHost } from '../dialogs/ConfirmDialogHost.tsx'
import { Dialog } from '../dialogs/Dialog.tsx'
import { ActionLine } from './ActionLine.tsx'
import { forgetFailures, useLateFailures } from './lateFailures.ts'
import { useAction } from './useAction.ts'

/** Each write takes its row away, and the next one moves under the pointer and takes the focus. */
function Rows({ stays, advice }: { stays?: boolean; advice?: string }) {
  const action = useAction()
  const [rows, setRows] = useState(['Ana', 'Bea', 'Caro'])
  const approve = (row: string) =>
    action.run(() => post(path`/${row}`), {
      notice: (answer) => `Aprobada ${(answer as { por: string }).por.trim()}`,
      advice,
    })
  return (
    <>
      <button
        type="button"
        key={rows[0]}
        ref={(button) => button?.focus()}
        onClick={async () => (await approve(rows[0] ?? '')) && !stays && setRows(rows.slice(1))}
      >
        Aprobar {rows[0]}
      </button>
      <ActionLine {...action} />
    </>
  )
}

const approve = page.getByRole('button', { name: /^Aprobar/ })

test('the second half of a double click and a held Enter do nothing more, and the next press does', async () => {
  const seen = fakeServer({ 'POST /api/Ana': {}, 'POST /api/Bea': {}, 'POST /api/Caro': {} })
  await renderScreen(<Rows />)
  await userEvent.dblClick(approve, { delay: 50 })
  await expect.element(approve).toHaveTextContent('Aprobar Bea')
  await userEvent.keyboard('{Enter>20}')
  await expect.element(approve).toHaveTextContent('Aprobar Caro')
  await userEvent.keyboard('{/Enter}')
  expect(seen.map(({ path }) => path)).toEqual(['/api/Ana', '/api/Bea'])
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => seen.length).toBe(3)
})

test('what worked never reads as failed, though its notice cannot be worded', async () => {
  fakeServer({ 'POST /api/Ana': {} })
  await renderScreen(<Rows />)
  await approve.click()
  await expect.element(approve).toHaveTextContent('Aprobar Bea')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test.each([
  [undefined, 'La operación pudo haberse registrado', /respuesta\. Si ya figura en los datos, no lo repitas/],
  ['Anulala y creá otra.', 'Anulala', /respuesta\. Anulala y creá otra\.$/],
])('what may be done already is repeated only on purpose, after a refusal too (%s)', async (advice, told, asked) => {
  const answers = [failing(500, 'Se cayó'), failing(409, 'Ahora no')]
  const seen = fakeServer({ 'POST /api/Ana': () => answers[seen.length - 1]?.() })
  await renderScreen(
    <>
      <Rows stays advice={advice} />
      <ConfirmDialogHost />
    </>,
  )
  await approve.click()
  await expect.element(page.getByRole('alert')).toMatchTextContent(`Se cayó. ${told}`)
  await approve.click()
  await expect.element(page.getByText(asked)).toBeVisible()
  await page.getByRole('button', { name: 'Cancelar' }).click()
  expect(seen).toHaveLength(1)
  await approve.click()
  await page.getByRole('button', { name: 'Seguir adelante' }).click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Ahora no')
  await approve.click()
  await expect.element(page.getByText(asked)).toBeVisible()
})

/** A screen that can be left, and what is told once it has gone. */
function Frame() {
  const [open, setOpen] = useState(true)
  const failures = useLateFailures()
  return (
    <main>
      {open && <h1>Sueldos</h1>}
      {open && <Rows />}
      <button type="button" onClick={() => setOpen(false)}>
        Salir
      </button>
      <output>{failures.map(({ screen, error }) => `${screen}: ${error}`)}</output>
    </main>
  )
}
const leave = () => page.getByRole('button', { name: 'Salir' }).click()
const told = page.getByRole('status')

test.each(['finds its screen gone', 'loses it to another company'])(
  'a refusal that %s is told elsewhere, under its name',
  async (way) => {
    const answer = Promise.withResolvers()
    fakeServer({ 'POST /api/Ana': () => answer.promise })
    await renderScreen(<Frame />)
    await approve.click()
    const refuse = () => answer.resolve(failing(409, 'Ya está cerrada.')())
    if (way === 'finds its screen gone') await leave().then(refuse)
    else {
      refuse()
      await restDuring(() => new Promise((later) => setTimeout(later, 300)).then(leave))
    }
    await expect.element(told).toHaveTextContent('Sueldos: Ya está cerrada.')
  },
)

test('a refusal that comes once its user has gone is not told to the next one', async () => {
  const answers = [Promise.withResolvers(), Promise.withResolvers()]
  const seen = fakeServer({ 'POST /api/Ana': () => answers[seen.length - 1]?.promise })
  const { unmount } = await renderScreen(<Frame />)
  await approve.click()
  await unmount()
  forgetFailures()
  await renderScreen(<Frame />)
  await approve.click()
  await leave()
  answers[0]?.resolve(failing(409, 'Es de Ana.')())
  answers[1]?.resolve(failing(409, 'Ya está cerrada.')())
  await expect.element(told).toHaveTextContent('Sueldos: Ya está cerrada.')
})

test('a refusal that goes with its row, which the next reading has taken away, is told in the dialog that held it', async () => {
  let rows = 1
  fakeServer({
    'POST /api/Ana'() {
      rows = 0
      return failing(409, 'Ya es administradora.')()
    },
  })
  function Row() {
    const action = useAction()
    return (
      <button type="button" onClick={() => action.run(() => post(path`/Ana`), { refresh: ['jobs'] })}>
        Aprobar {action.error}
      </button>
    )
  }
  function List() {
    const { data } = useQuery({ queryKey: ['jobs'], queryFn: () => rows })
    return Boolean(data) && <Row />
  }
  await renderScreen(
    <Dialog title="Equipo" onClose={() => {}}>
      <List />
    </Dialog>,
  )
  await approve.click()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Equipo: Ya es administradora.')
})

test('a write whose outcome nobody would tell fails under test, and sends nothing', async () => {
  const seen = fakeServer({ 'POST /api/Ana': {} })
  await expect(post(path`/Ana`)).rejects.toThrow('useAction')
  expect(seen).toEqual([])
})
