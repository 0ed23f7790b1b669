import { expect, test } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { createStore, useStore } from '#base/store.ts'
import { errorResponse } from '#tests/support/fakeServer.ts'
import type { InvoicingAction } from '../parts/useInvoicingAction.ts'
import { SETUP } from '../samples.fixture.ts'
import {
  clickInDialog,
  expectVisibleText,
  findButton,
  findLabeledField,
  type Responses,
  renderInvoicingTab,
} from '../screen.fixture.tsx'
import { DesignsTab } from './DesignsTab.tsx'

const FORMAT = { id: 'f', name: 'Renovado', color: '#0b4f8a', footer: '', issuerId: 'real', layout: true, revision: 3 }
const open = (responses: Responses) =>
  renderInvoicingTab((runner) => <DesignsTab {...runner} setup={{ ...SETUP, designs: [FORMAT] }} />, responses)
const logo = (bytes: number) => new File([new Uint8Array(bytes)], 'logo.png', { type: 'image/png' })

test('a logo that is too large does not replace the previous one, and "Nuevo" starts a new design', async () => {
  const { posted } = await open({ 'POST /designs': {} })
  await findButton(/^Renovado/).click()
  await findButton('Nuevo').click()
  await page.getByRole('textbox', { name: 'Nombre' }).fill('Azul')
  await userEvent.upload(findLabeledField('Logo'), logo(3))
  await expect.element(page.getByAltText('Logo')).toBeInTheDocument()
  await userEvent.upload(page.getByLabelText('Logo').first(), logo(2_097_153))
  await expectVisibleText('Usá un logo de hasta 2 MB.')
  await findButton('Guardar diseño').click()
  await expect
    .poll(posted)
    .toEqual([{ name: 'Azul', color: '#27272f', footer: '', logo: 'data:image/png;base64,AAAA' }])
})

test('approving a format sends the displayed revision, and after an error response the format stays pending', async () => {
  const { posted } = await open({ 'POST /designs/f/approve': errorResponse(409, 'El formato cambió.') })
  await findButton('Revisar factura').click()
  await findButton('Usar este formato').click()
  await clickInDialog('Confirmar formato')
  await expectVisibleText('El formato cambió.')
  await expectVisibleText('Cruz del Sur · Pendiente de tu revisión')
  expect(posted()).toEqual([{ revision: 3, confirmed: true }])
})

test('if a format changes while the user reads its preview, the first click only shows the new preview', async () => {
  const revision = createStore(3)
  const ChangingFormat = (runner: InvoicingAction) => (
    <DesignsTab {...runner} setup={{ ...SETUP, designs: [{ ...FORMAT, revision: useStore(revision) }] }} />
  )
  // The new preview never loads, so the user has not seen it.
  const { posted } = await renderInvoicingTab((runner) => <ChangingFormat {...runner} />, {
    'GET /designs/f/preview': () => new Promise(() => {}),
    'POST /designs/f/approve': {},
  })
  await findButton('Revisar factura').click()
  revision.set(4)
  await findButton('Usar este formato').click()
  await expect.element(page.getByRole('alertdialog').or(page.getByRole('dialog'))).not.toBeInTheDocument()
  await findButton('Usar este formato').click()
  await clickInDialog('Confirmar formato')
  await expect.poll(posted).toEqual([{ revision: 4, confirmed: true }])
})
