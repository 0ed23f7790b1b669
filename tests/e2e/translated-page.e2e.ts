/*
 * Checks that the portal keeps working when something else rewrites its text nodes, as a browser's
 * translation does. `translatePage` is installed before the first navigation and runs again on
 * each `goto`. The test then visits the counter, purchases, invoicing, cheques and treasury, where
 * texts change after a click, a key or a reload of data. Errors of the page are collected on the
 * way and must be none at the end.
 */
import { expect, test } from 'vitest'
import { openPortal } from '#tests/support/portal.ts'

/** Simulates the browser's translation, which replaces each text with two elements, also texts that appear later. */
function translatePage() {
  function translate(text: Node) {
    // Texts already inside a `font` are skipped. Without that, the observer would react to its own
    // replacements and never stop.
    if (!text.nodeValue?.trim() || text.parentElement?.closest('font, script, style')) return
    const [outer, inner] = [document.createElement('font'), document.createElement('font')]
    inner.textContent = text.nodeValue
    outer.append(inner)
    // The old text node leaves the document. Code of the page that still holds it would then write
    // to a node that nobody sees.
    text.parentNode?.replaceChild(outer, text)
  }
  function translateAll() {
    // The texts are collected before any is replaced, because replacing the walker's current node
    // would take it out of the tree and cut the walk short.
    const walker = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT)
    const texts: Node[] = []
    while (walker.nextNode()) texts.push(walker.currentNode)
    texts.forEach(translate)
  }
  // An init script runs before the body exists, so the observer has to wait for this event.
  addEventListener('DOMContentLoaded', () => {
    new MutationObserver(translateAll).observe(document.body, { childList: true, subtree: true })
  })
}

test('on a page that the browser translates, amounts are updated while typing, and forms and sales can be sent', async () => {
  await using portal = await openPortal({ as: 'admin', path: null, today: '2026-12-28' })
  const { page } = portal
  const press = (name: string | RegExp) => page.getByRole('button', { name, exact: true }).click()
  // Init scripts affect only later navigations, which is why it is added before the first `goto`.
  // The function is sent to the browser as source text and cannot use anything declared outside
  // itself.
  await page.addInitScript(translatePage)

  await page.goto('/pos')
  await page.getByText('Bobina de papel industrial 400 m').waitFor()
  // The code is typed without choosing a field first, and the line break presses Enter, as a
  // barcode scanner would.
  await page.keyboard.type('PAP-101\n')
  await press(/^Cobrar \$\s22\.869,00$/)
  await page.getByText(/cobrada por \$\s22\.869,00/).waitFor()
  await page.keyboard.type('PAP-101\n')
  await press(/^Cobrar \$\s22\.869,00$/)
  // The message of the first sale has the same amount, so the second sale is confirmed by the
  // empty cart.
  await page.getByText('0 ítem(s) en el carrito').waitFor()
  // Changes shifts through the API, behind the page's back, and then refreshes the page so that it
  // notices. Returns the id of the shift opened or closed.
  async function changeShifts(path: string, data: object) {
    const reply = await page.request.post(`/api/pos/turnos${path}`, { data })
    await press('Actualizar punto de venta')
    return (await reply.json()).turno.id
  }
  const close = (id: string) => changeShifts(`/${id}/cerrar`, { efectivoContadoCentavos: 0 })
  // The open shifts are read before two more are added, so `turnos[0]` is one that was open from
  // the start.
  const { turnos } = await (await page.request.get('/api/pos/turnos?abiertos=1')).json()
  const second = await changeShifts('', { cajaNombre: 'Caja 2', saldoInicialCentavos: 0 })
  await changeShifts('', { cajaNombre: 'Caja 3', saldoInicialCentavos: 0 })
  await close(turnos[0].id)
  await page.getByText(/^seguí en Caja 2/).waitFor()
  await close(second)
  // The hint for Caja 2 must go, not merely be joined by the one for Caja 3.
  await page.getByText(/^seguí en Caja 2/).waitFor({ state: 'detached' })
  await page.getByText(/^seguí en Caja 3/).waitFor()

  await page.goto('/compras')
  await page.getByRole('tab', { name: 'Órdenes de pago' }).click()
  await press('Nueva orden de pago')
  // The dot separates thousands: the net amount becomes 100.000,00 while the field is being
  // filled, without sending the form.
  await page.getByRole('textbox', { name: 'Importe bruto' }).fill('100.000')
  await page.getByText(/^Neto a pagar: \$\s100\.000,00$/).waitFor()

  await page.goto('/facturacion?tab=overview')
  await page.getByText('Imputar lote de cobros').click()
  await page.getByRole('group', { name: 'Moneda del lote' }).getByRole('button', { name: 'USD' }).click()
  await page.getByRole('button', { name: 'USD', pressed: true }).waitFor()

  await page.goto('/s/cheques')
  await press('BBVA')
  await page.getByText(/^1 cheque vencido sin pagar$/).waitFor()
  await press('Banco Nación')
  await page.getByText(/^1 cheque$/).waitFor()

  await page.goto('/s/tesoreria')
  await press('Ver como tabla')
  await press('Ver gráfico')
  expect(portal.pageErrors).toEqual([])
})
