import { useState } from 'react'
import { expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { loadDraft, saveDraft } from '#core/drafts.ts'
import { BackgroundErrorsAndRecovery } from '#frame/BackgroundErrorsAndRecovery.tsx'
import { TextInput } from '#kit/fields/TextInput.tsx'
import { sessionEndStore } from '#kit/topbar/sessionEnd.ts'
import { fillLocalStorage } from '#tests/support/fillLocalStorage.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { Dialog } from '../dialogs/Dialog.tsx'
import { idOfStoredCopy, recoverTextFromClosedTabs } from '../unsaved/tabCopies.ts'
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

test('a save clears the fields that it sent, but not text typed in the meantime', async () => {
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

test('after a save, leaving needs no confirmation, even before the form re-renders', async () => {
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

test('unchanged fields follow the stored record, and a save merges the changes into its newest version', async () => {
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
            sent = [draft.typed, await draft.mergeWithNewest(async () => COLLEAGUE)]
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

test('the preset date no longer changes once the user has started typing, even after a lost session', async () => {
  let today = '2026-12-30'
  function Page() {
    const [shown, setShown] = useState(true)
    return (
      <>
        {shown && <Payment />}
        <input type="button" value="Cambiar" onClick={() => setShown(!shown)} />
        <BackgroundErrorsAndRecovery />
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
  // The form does not re-render overnight.
  today = '2026-12-31'
  await reference.fill('Op.')
  await expect.element(date).toHaveValue('2026-12-31')
  today = '2027-01-02'
  await reference.fill('Op. 1')
  await expect.element(date).toHaveValue('2026-12-31')

  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await press('Cambiar')
  sessionEndStore.set(null)
  await press('Cambiar')
  await expect.element(date).toHaveValue('2027-01-02')
  await press('Recuperarlo')
  await expect.element(date).toHaveValue('2026-12-31')
  await press('Guardar')
  await expect.element(date).toHaveValue('2027-01-02')
})

test('text from a lost session can be restored in its form, with the related data of that time but without secrets', async () => {
  let payments = ['1']
  let begun: unknown
  function Page() {
    const [shown, setShown] = useState(true)
    return (
      <>
        {shown && <Access />}
        <input type="button" value="Cambiar" onClick={() => setShown(!shown)} />
        <BackgroundErrorsAndRecovery />
      </>
    )
  }
  function Access() {
    const draft = useDraft(STORED, { name: 'acceso', relatedData: payments })
    return (
      <>
        <TextInput aria-label="Servidor" {...draft.field('host')} />
        <SecretInput aria-label="Clave" {...draft.field('key')} />
        <input type="button" value="Guardar" onClick={() => (begun = draft.snapshot.data)} />
      </>
    )
  }
  await renderScreen(<Page />)
  await page.getByLabelText('Servidor').fill('nuevo.test')
  payments = ['1', '2']
  await page.getByLabelText('Clave').fill('secreta')
  sessionEndStore.set({ kind: 'session', setupRequired: false })
  await press('Cambiar')
  sessionEndStore.set(null)
  expect(JSON.stringify(localStorage)).not.toContain('secreta')
  await press('Cambiar')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('a.test')
  await press('Recuperarlo')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('nuevo.test')
  await expect.element(page.getByRole('status')).not.toBeInTheDocument()
  await press('Guardar')
  expect(begun).toEqual(['1'])
})

test('restored text comes with the values that the form had taken over from the last entry', async () => {
  function Payment() {
    const draft = useDraft({ currency: 'ARS', amount: '' }, { name: 'pago' })
    return (
      <>
        <TextInput aria-label="Moneda" {...draft.field('currency')} />
        <TextInput aria-label="Importe" {...draft.field('amount')} />
        <input type="button" value="Guardar" onClick={() => draft.restart({ amount: '' })} />
      </>
    )
  }
  function Page() {
    const [loads, setLoads] = useState(0)
    return (
      <>
        <Payment key={loads} />
        <input type="button" value="Recargar" onClick={() => setLoads(loads + 1)} />
        <BackgroundErrorsAndRecovery />
      </>
    )
  }
  await renderScreen(<Page />)
  await page.getByLabelText('Moneda').fill('USD')
  await press('Guardar')
  await page.getByLabelText('Importe').fill('900')
  dispatchEvent(new Event('pagehide'))
  await press('Recargar')
  await expect.element(page.getByLabelText('Moneda')).toHaveValue('ARS')
  await press('Recuperarlo')
  await expect.element(page.getByLabelText('Moneda')).toHaveValue('USD')
  await expect.element(page.getByLabelText('Importe')).toHaveValue('900')
})

test('a form in a dialog offers to restore its text inside the dialog, which blocks clicks on the page', async () => {
  saveDraft('formulario:acceso', JSON.stringify({ base: { host: 'a.test' }, typed: { host: 'nuevo.test' } }))
  function Access() {
    return <TextInput aria-label="Servidor" {...useDraft({ host: 'a.test' }, { name: 'acceso' }).field('host')} />
  }
  await renderScreen(
    <>
      <BackgroundErrorsAndRecovery />
      <Dialog title="Acceso" onClose={() => {}}>
        <Access />
      </Dialog>
    </>,
  )
  await press('Recuperarlo')
  await expect.element(page.getByLabelText('Servidor')).toHaveValue('nuevo.test')
})

test('saving a form deletes the copy that is kept in case the tab closes', async () => {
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

test('if another tab stores the copy of a closed form again, its text can be restored', async () => {
  saveDraft(idOfStoredCopy('formulario:acceso'), 'a medio escribir')
  await new Promise<void>(recoverTextFromClosedTabs)
  expect(loadDraft('formulario:acceso')).toBe('a medio escribir')
})

test('the text of a closed tab is kept even if the storage is full', async () => {
  const text = 'a medio escribir'.repeat(100)
  localStorage.setItem('brivok.draft.escribiendo:otra:formulario:acceso', text)
  fillLocalStorage()
  await new Promise<void>(recoverTextFromClosedTabs)
  expect(localStorage.getItem('brivok.draft.formulario:acceso')).toBe(text)
})
