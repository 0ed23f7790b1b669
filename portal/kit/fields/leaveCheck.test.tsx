import { Activity, useState } from 'react'
import { useNavigate } from 'react-router'
import { expect, onTestFinished, test } from 'vitest'
import { page } from 'vitest/browser'
import '#base/polyfills.ts'
import { overrideScreenLanguage, setLanguage } from '#locale/language.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { useAction } from '../actions/useAction.ts'
import { ConfirmDialogHost } from '../dialogs/ConfirmDialogHost.tsx'
import { LeaveGuard } from './LeaveGuard.tsx'
import { useLeaveCheck } from './useLeaveCheck.ts'

const TEXTS = { title: 'Sin guardar', message: 'Se van a perder.', confirm: 'Descartar' }
const press = (name: string) => page.getByRole('button', { name }).click()

/** Like Chrome before version 119, where `preventDefault` alone does not block the reload. */
function isReloadBlocked() {
  const event = document.createEvent('BeforeUnloadEvent')
  event.initEvent('beforeunload', false, true)
  dispatchEvent(event)
  return event.returnValue !== ''
}

function Editor(form: { changed: boolean; busy?: boolean; keptAcrossViews?: boolean }) {
  const navigate = useNavigate()
  const leave = useLeaveCheck({ ...form, ...TEXTS })
  const toList = () => void navigate('/list')
  return (
    <>
      <input type="button" value="Cerrar" onClick={() => leave.ask(toList)} />
      <input type="button" value="Guardar" onClick={() => leave.bypass(toList)} />
    </>
  )
}

async function openEditor(...forms: Array<Parameters<typeof Editor>[0]>) {
  const { router } = await renderScreen(
    <>
      {forms.map((form, index) => (
        <Editor key={index} {...form} />
      ))}
      <LeaveGuard />
      <ConfirmDialogHost />
    </>,
    { at: '/edit', route: '/edit' },
  )
  return { router, place: () => router.state.location.pathname + router.state.location.search }
}

test('unsaved changes block links and reloads, but not filters, until the user discards them', async () => {
  const { router, place } = await openEditor({ changed: true })
  await router.navigate('?mes=3', { replace: true })
  await router.navigate('/chat')
  await press('Cancelar')
  expect([place(), isReloadBlocked()]).toEqual(['/edit?mes=3', true])
  await router.navigate('/chat')
  await press('Descartar')
  await expect.poll(place).toBe('/chat')
  await expect.poll(isReloadBlocked).toBe(false)
})

test('a form with keptAcrossViews blocks only navigation to another page', async () => {
  const { router, place } = await openEditor({ changed: true, keptAcrossViews: true })
  await router.navigate('?vista=otra')
  expect(place()).toBe('/edit?vista=otra')
  await router.navigate('/chat')
  await press('Cancelar')
  expect(place()).toBe('/edit?vista=otra')
})

test('a form hidden by another view still blocks navigation to another page, until it is saved', async () => {
  let save = () => {}
  function Saving() {
    const [changed, setChanged] = useState(true)
    save = () => setChanged(false)
    return <Editor changed={changed} keptAcrossViews />
  }
  const { router } = await renderScreen(
    <>
      <Activity mode="hidden">
        <Saving />
      </Activity>
      <LeaveGuard />
      <ConfirmDialogHost />
    </>,
    { at: '/edit', route: '/edit' },
  )
  await expect.poll(isReloadBlocked).toBe(true)
  await router.navigate('/chat')
  await press('Cancelar')
  expect(router.state.location.pathname).toBe('/edit')
  save()
  await expect.poll(isReloadBlocked).toBe(false)
})

test.each(['stays open', 'closes'])(
  'a link clicked during a save waits for it and needs no confirmation if the form then %s',
  async (ending) => {
    const response = Promise.withResolvers<void>()
    function Saving() {
      const [changed, setChanged] = useState(true)
      const { run, busy } = useAction()
      const save = async () => setChanged(!(await run(() => response.promise)))
      return (
        <>
          <input type="button" value={busy ? 'Guardando' : 'Enviar'} onClick={save} />
          {(changed || ending === 'stays open') && <Editor changed={changed} />}
        </>
      )
    }
    const { router } = await renderScreen(
      <>
        <Saving />
        <LeaveGuard />
        <ConfirmDialogHost />
      </>,
      { at: '/edit', route: '/edit' },
    )
    await press('Enviar')
    await expect.element(page.getByRole('button', { name: 'Guardando' })).toBeVisible()
    await router.navigate('/chat')
    response.resolve()
    await expect.poll(() => router.state.location.pathname).toBe('/chat')
  },
)

test('leaving during a save warns that it continues, and asks separately about other unsaved forms', async () => {
  const { router, place } = await openEditor({ changed: true, busy: true }, { changed: true })
  const question = page.getByRole('dialog')
  await router.navigate('/chat')
  await expect.element(question).toMatchTextContent(/^Todavía se está guardando.*fijate si ya quedó guardado/)
  await press('Salir de todos modos')
  await expect.element(question).toMatchTextContent(/^Sin guardar.*Se van a perder/)
  await press('Descartar')
  await expect.poll(place).toBe('/chat')
})

test('navigation within the page asks only about the form that it closes', async () => {
  const { router, place } = await openEditor({ changed: true, keptAcrossViews: true }, { changed: true })
  await router.navigate('?vista=otra')
  await press('Descartar')
  await expect.poll(place).toBe('/edit?vista=otra')
})

test.for([
  { changed: true, presses: ['Cerrar', 'Descartar'], ends: '/list' },
  { changed: true, presses: ['Cerrar', 'Cancelar'], ends: '/edit' },
  { changed: true, busy: true, presses: ['Guardar'], ends: '/list' },
  { changed: false, presses: ['Cerrar'], ends: '/list' },
  { changed: false, busy: true, presses: ['Cerrar'], ends: '/edit' },
])(
  'changed $changed, busy $busy: clicking $presses ends at $ends without another dialog',
  async ({ presses, ends, ...form }) => {
    const { place } = await openEditor(form)
    for (const name of presses) await press(name)
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
    await expect.poll(place).toBe(ends)
  },
)

test("the dialog is in Spanish on a page that is always in Spanish, and in the user's language on top of it", async () => {
  function Plain() {
    const leave = useLeaveCheck({ changed: true, message: 'El borrador se conserva.' })
    return <input type="button" value="Cerrar" onClick={() => leave.ask()} />
  }
  setLanguage('en')
  const stops = [overrideScreenLanguage('es')]
  onTestFinished(() => {
    for (const stop of stops) stop()
  })
  await renderScreen(
    <>
      <Plain />
      <ConfirmDialogHost />
    </>,
  )
  const question = () => page.getByRole('dialog').element().textContent
  await press('Cerrar')
  expect(question()).toBe('Descartar cambios sin guardarEl borrador se conserva.CancelarDescartar cambios')
  await press('Cancelar')
  stops.push(overrideScreenLanguage())
  await press('Cerrar')
  expect(question()).toBe('Discard unsaved changesEl borrador se conserva.CancelDiscard changes')
})
