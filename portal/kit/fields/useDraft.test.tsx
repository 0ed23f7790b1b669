import { useState } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { saveDraft } from '#core/drafts.ts'
import { LateFailures } from '#frame/LateFailures.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { departureStore } from '#kit/topbar/departure.ts'
import { fillStorage } from '#tests/support/fillStorage.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Dialog } from '../dialogs/Dialog.tsx'
import { awaitOtherTabs } from '../unsaved/typedCopies.ts'
import { SecretInput } from './SecretInput.tsx'
import { ToggleChip } from './ToggleChip.tsx'
import { useDraft } from './useDraft.ts'

const press = (name: string) => page.getByRole('button', { name }).click()

function Form({ saving }: { saving: Promise<void> }) {
  const draft = useDraft({ code: '', name: '' })
  return (
    <>
      <TextInput aria-label="Código" {...draft.field('code')} />
      <TextInput aria-label="Nombre" {...draft.field('name')} />
      <button type="button" onClick={() => saving.then(draft.reset)}>
        Guardar
      </button>
    </>
  )
}

test('a save clears what it sent, and leaves what was typed meanwhile', async () => {
  const saving = Promise.withResolvers<void>()
  await renderScreen(<Form saving={saving.promise} />)
  const [code, name] = [page.getByLabelText('Código'), page.getByLabelText('Nombre')]
  await code.fill('A')
  await name.fill('Central')
  await press('Guardar')
  await code.fill('B')
  saving.resolve()
  await expect.element(name).toHaveValue('')
  await expect.element(code).toHaveValue('B')
})

test('what is saved holds nobody back, even before its form is drawn anew', async () => {
  const saving = Promise.withResolvers<void>()
  await renderScreen(<Form saving={saving.promise} />)
  await page.getByLabelText('Código').fill('A')
  await press('Guardar')
  const mayLeave = () => dispatchEvent(new Event('beforeunload', { cancelable: true }))
  expect(mayLeave()).toBe(false)
  saving.resolve()
  await saving.promise
  expect(mayLeave()).toBe(true)
})

const STORED = { name: 'Ventas', host: 'a.test', rights: ['ver', 'exportar'], key: '' }
const COLLEAGUE = { ...STORED, host: 'b.test', rights: ['ver'] }

test('a form follows what is stored, but for what was typed; a save sends that over the newest record', async () => {
  let sent: unknown
  function Member() {
    const [stored, setStored] = useState(STORED)
    const draft = useDraft(stored)
    const rights = draft.field('rights')
    return (
      <>
        <TextInput aria-label="Nombre" {...draft.field('name')} />
        <TextInput aria-label="Servidor" {...draft.field('host')} />
        <ToggleChip pressed onClick={() => rights.onChange([...rights.value, 'emitir'])}>
          Emitir
        </ToggleChip>
        <input type="button" value="Leer" onClick={() => setStored({ ...STORED, host: 'c.test' })} />
        <input
          type="button"
          value="Guardar"
          onClick={async () => {
            sent = [draft.typed, await draft.over(async () => COLLEAGUE)]
          }}
        />
      </>
    )
  }
  await renderScreen(<Member />)
  await page.getByLabelText('Nombre').fill('Ventas Sur')
  await press('Emitir')
  await press('Leer')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('c.test')
  await press('Guardar')
  const changes = { name: 'Ventas Sur', rights: ['ver', 'exportar', 'emitir'] }
  await expect.poll(() => sent).toEqual([changes, { ...COLLEAGUE, name: 'Ventas Sur', rights: ['ver', 'emitir'] }])
})

test("today's date stays in a form that somebody has begun to fill, also after a lost session", async () => {
  let today = '2026-12-30'
  function Page() {
    const [shown, setShown] = useState(true)
    return (
      <>
        {shown && <Payment />}
        <input type="button" value="Cambiar" onClick={() => setShown(!shown)} />
        <LateFailures />
      </>
    )
  }
  function Payment() {
    const draft = useDraft({ date: today, reference: '' }, { name: 'cobro', presets: ['date'] })
    return (
      <>
        <TextInput aria-label="Fecha" {...draft.field('date')} />
        <TextInput aria-label="Referencia" {...draft.field('reference')} />
        <input type="button" value="Guardar" onClick={draft.reset} />
      </>
    )
  }
  await renderScreen(<Page />)
  const [date, reference] = [page.getByLabelText('Fecha'), page.getByLabelText('Referencia')]
  // Nothing is drawn anew overnight.
  today = '2026-12-31'
  await reference.fill('Op.')
  await expect.element(date).toHaveValue('2026-12-31')
  today = '2027-01-02'
  await reference.fill('Op. 1')
  await expect.element(date).toHaveValue('2026-12-31')

  departureStore.set({ of: 'session', setupRequired: false })
  await press('Cambiar')
  departureStore.set(null)
  await press('Cambiar')
  await expect.element(date).toHaveValue('2027-01-02')
  await press('Recuperarlo')
  await expect.element(date).toHaveValue('2026-12-31')
  await press('Guardar')
  await expect.element(date).toHaveValue('2027-01-02')
})

test('what a lost session cuts short is offered where it was typed, without its secrets, and knows what it began from', async () => {
  let payments = ['1']
  let begun: unknown
  function Page() {
    const [shown, setShown] = useState(true)
    return (
      <>
        {shown && <Access />}
        <input type="button" value="Cambiar" onClick={() => setShown(!shown)} />
        <LateFailures />
      </>
    )
  }
  function Access() {
    const draft = useDraft(STORED, { name: 'acceso', shown: payments })
    return (
      <>
        <TextInput aria-label="Servidor" {...draft.field('host')} />
        <SecretInput aria-label="Clave" {...draft.field('key')} />
        <input type="button" value="Guardar" onClick={() => (begun = draft.begun.shown)} />
      </>
    )
  }
  await renderScreen(<Page />)
  await page.getByLabelText('Servidor').fill('nuevo.test')
  payments = ['1', '2']
  await page.getByLabelText('Clave').fill('secreta')
  departureStore.set({ of: 'session', setupRequired: false })
  await press('Cambiar')
  departureStore.set(null)
  expect(JSON.stringify(localStorage)).not.toContain('secreta')
  await press('Cambiar')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('a.test')
  await press('Recuperarlo')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('nuevo.test')
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  await press('Guardar')
  expect(begun).toEqual(['1'])
})

test('a form in a dialog is offered there what was cut short: nothing below it can be pressed', async () => {
  saveDraft('formulario:acceso', JSON.stringify({ base: { host: 'a.test' }, typed: { host: 'nuevo.test' } }))
  function Access() {
    return <TextInput aria-label="Servidor" {...useDraft({ host: 'a.test' }, { name: 'acceso' }).field('host')} />
  }
  await renderScreen(
    <>
      <LateFailures />
      <Dialog title="Acceso" onClose={() => {}}>
        <Access />
      </Dialog>
    </>,
  )
  await press('Recuperarlo')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('nuevo.test')
})

test('once a form is saved, no copy of it is left for the end of the tab', async () => {
  function Access() {
    const draft = useDraft(STORED, { name: 'acceso' })
    return (
      <>
        <TextInput aria-label="Servidor" {...draft.field('host')} />
        <input type="button" value="Guardar" onClick={() => draft.restart({})} />
      </>
    )
  }
  await renderScreen(<Access />)
  await page.getByLabelText('Servidor').fill('nuevo.test')
  await expect.poll(() => JSON.stringify(localStorage)).toContain('nuevo.test')
  await press('Guardar')
  expect(JSON.stringify(localStorage)).not.toContain('nuevo.test')
})

test('what a tab leaves behind is kept though the storage is full', async () => {
  const text = 'a medio escribir'.repeat(100)
  localStorage.setItem('brivok.draft.escribiendo:otra:formulario:acceso', text)
  fillStorage()
  await new Promise<void>(awaitOtherTabs)
  expect(localStorage.getItem('brivok.draft.formulario:acceso')).toBe(text)
})
