import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { expect, onTestFinished, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { path, post } from '#core/api/call.ts'
import { runCompanySwitch } from '#core/api/companySwitch.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConfirmDialogHost } from '../dialogs/ConfirmDialogHost.tsx'
import { Dialog } from '../dialogs/Dialog.tsx'
import { ActionLine } from './ActionLine.tsx'
import { clearBackgroundErrors, useBackgroundErrors } from './backgroundErrors.ts'
import { useAction } from './useAction.ts'

/** Each write removes its row. The button of the next row moves under the pointer and takes the focus. */
function Rows({ stays, advice }: { stays?: boolean; advice?: string }) {
  const action = useAction()
  const [rows, setRows] = useState(['Ana', 'Bea', 'Caro'])
  const approve = (row: string) =>
    action.run(() => post(path`/${row}`), {
      notice: (response) => `Aprobada ${(response as { por: string }).por.trim()}`,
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

test('ignores the second click of a double click and a held Enter, but not the next key press', async () => {
  const requests = fakeServer({ 'POST /api/Ana': {}, 'POST /api/Bea': {}, 'POST /api/Caro': {} })
  await renderScreen(<Rows />)
  await userEvent.dblClick(approve, { delay: 50 })
  await expect.element(approve).toHaveTextContent('Aprobar Bea')
  await userEvent.keyboard('{Enter>20}')
  await expect.element(approve).toHaveTextContent('Aprobar Caro')
  await userEvent.keyboard('{/Enter}')
  expect(requests.map(({ path }) => path)).toEqual(['/api/Ana', '/api/Bea'])
  await userEvent.keyboard('{Enter}')
  await expect.poll(() => requests.length).toBe(3)
})

test('a successful action shows no error, even if building its message throws', async () => {
  fakeServer({ 'POST /api/Ana': {} })
  await renderScreen(<Rows />)
  await approve.click()
  await expect.element(approve).toHaveTextContent('Aprobar Bea')
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test.each([
  [undefined, 'Aun así, puede que ya esté hecho', /funcionó\. Fijate si ya quedó hecho/],
  ['Anulala y creá otra.', 'Anulala', /funcionó\. Anulala y creá otra\.$/],
])(
  'asks before repeating an action whose response was lost, also after a later error response (advice: %s)',
  async (advice, told, asked) => {
    const responses = [errorResponse(500), errorResponse(409, 'Ahora no')]
    const requests = fakeServer({ 'POST /api/Ana': () => responses[requests.length - 1]?.() })
    await renderScreen(
      <>
        <Rows stays advice={advice} />
        <ConfirmDialogHost />
      </>,
    )
    await approve.click()
    await expect.element(page.getByRole('alert')).toMatchTextContent(told)
    await approve.click()
    await expect.element(page.getByText(asked)).toBeVisible()
    await page.getByRole('button', { name: 'Cancelar' }).click()
    expect(requests).toHaveLength(1)
    await approve.click()
    await page.getByRole('button', { name: 'Ya me fijé, seguir' }).click()
    await expect.element(page.getByRole('alert')).toHaveTextContent('Ahora no')
    await approve.click()
    await expect.element(page.getByText(asked)).toBeVisible()
  },
)

/** A screen that can be closed, with a list of the errors that are reported afterwards. */
function Frame() {
  const [open, setOpen] = useState(true)
  const failures = useBackgroundErrors()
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

test.each(['the user leaves the screen', 'another company is chosen'])(
  'if %s, an error response is shown elsewhere with the title of the screen',
  async (way) => {
    const response = Promise.withResolvers()
    fakeServer({ 'POST /api/Ana': () => response.promise })
    await renderScreen(<Frame />)
    await approve.click()
    const respond = () => response.resolve(errorResponse(409, 'Ya está cerrada.')())
    if (way === 'the user leaves the screen') await leave().then(respond)
    else {
      respond()
      await runCompanySwitch(() => new Promise((later) => setTimeout(later, 300)).then(leave))
    }
    await expect.element(told).toHaveTextContent('Sueldos: Ya está cerrada.')
  },
)

test('an error response that arrives after the user has signed out is not shown to the next user', async () => {
  const responses = [Promise.withResolvers(), Promise.withResolvers()]
  const requests = fakeServer({ 'POST /api/Ana': () => responses[requests.length - 1]?.promise })
  const { unmount } = await renderScreen(<Frame />)
  await approve.click()
  await unmount()
  clearBackgroundErrors()
  await renderScreen(<Frame />)
  await approve.click()
  await leave()
  responses[0]?.resolve(errorResponse(409, 'Es de Ana.')())
  responses[1]?.resolve(errorResponse(409, 'Ya está cerrada.')())
  await expect.element(told).toHaveTextContent('Sueldos: Ya está cerrada.')
})

test('if refetching removes the row that shows an error, its dialog shows the error', async () => {
  let rows = 1
  fakeServer({
    'POST /api/Ana'() {
      rows = 0
      return errorResponse(409, 'Ya es administradora.')()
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

test('in tests, a write outside of useAction throws and sends nothing', async () => {
  const requests = fakeServer({ 'POST /api/Ana': {} })
  await expect(post(path`/Ana`)).rejects.toThrow('useAction')
  expect(requests).toEqual([])
})

function RowBelowMessage({ respond }: { respond: () => Promise<void> }) {
  const action = useAction()
  return (
    <>
      <ActionLine {...action} />
      <button type="button" aria-disabled={action.busy} onClick={() => action.run(respond, { notice: 'Aprobada' })}>
        Aprobar
      </button>
    </>
  )
}

test('a success appears a moment after its region, or screen readers would not announce it', async () => {
  const spokenTexts = new Set<string>()
  const observer = new MutationObserver(() => {
    const text = document.querySelector('[role=status] > div')
    if (text) spokenTexts.add(text.ariaHidden ? '' : String(text.textContent))
  })
  observer.observe(document.body, { subtree: true, childList: true, attributes: true })
  onTestFinished(() => observer.disconnect())
  await renderScreen(<RowBelowMessage respond={async () => {}} />)
  await approve.click()
  await expect.poll(() => [...spokenTexts]).toEqual(['', 'Aprobada'])
})

test('while the next action runs, the last message disappears but keeps its space, so that no row moves', async () => {
  const secondResponse = Promise.withResolvers<void>()
  const responses = [Promise.resolve(), secondResponse.promise]
  await renderScreen(<RowBelowMessage respond={async () => responses.shift()} />)
  await approve.click()
  await expect.element(page.getByRole('status')).toHaveTextContent('Aprobada')
  const before = approve.element().getBoundingClientRect().top
  await approve.click()
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  expect(approve.element().getBoundingClientRect().top).toBe(before)
  await expect.element(page.getByText('Aprobada')).not.toBeVisible()
  secondResponse.resolve()
  await expect.element(page.getByRole('status')).toBeVisible()
})
