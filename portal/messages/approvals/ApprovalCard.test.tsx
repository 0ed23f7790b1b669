import { QueryClient } from '@tanstack/react-query'
import { expect, onTestFinished, test, vi } from 'vitest'
import { page, userEvent } from 'vitest/browser'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { STOP_AUTO_SCROLL } from '../scrollEvents.ts'
import { ApprovalCard } from './ApprovalCard.tsx'
import { parseApproval } from './parseApproval.ts'

const PENDING = { id: 'a', estado: 'pendiente' }
const button = (name: string) => page.getByRole('button', { name, exact: true })
const buttons = () => [...document.querySelectorAll('button')].map(({ textContent }) => textContent)

async function renderCard(read: (cache: QueryClient) => unknown, decide: () => unknown = () => PENDING) {
  const cache = new QueryClient({ defaultOptions: { queries: { retry: false } } })
  const requests = fakeServer({ 'GET /api/approvals/a': () => read(cache), 'POST /api/approvals/a': decide })
  const datos = { aprobacion: 'a', estado: 'pendiente', titulo: 'Pagar' }
  await renderScreen(<ApprovalCard card={{ id: 'aprobacion', datos }} l="es" />, { cache })
  return () => requests.filter(({ method }) => method === 'POST').map(({ body }) => body)
}

test('the buttons wait for the first response, and are offered even if that failed, but only until a decision', async () => {
  const first = Promise.withResolvers<Response>()
  let refetch = async () => {}
  const sent = await renderCard((cache) => {
    refetch = () => cache.refetchQueries()
    return first.promise.then((response) => response.clone())
  })
  expect(buttons()).toEqual([])
  first.resolve(errorResponse(500)())
  await expect.element(button('Confirmar')).toBeVisible()
  // The next request must not replace the buttons, not even for a moment.
  const confirm = button('Confirmar').element()
  await refetch()
  expect(confirm.isConnected).toBe(true)
  await button('Confirmar').click()
  await expect.element(page.getByRole('status')).toMatchTextContent('Estamos completando')
  expect([buttons(), sent()]).toEqual([[], [{ decision: 'una_vez' }]])
})

test.each([
  ['somebody else has to decide', { ...PENDING, puede: false }, 'Solo quien lo pidió'],
  ['was denied long ago', { id: 'a', estado: 'denegada', iguales: 2 }, 'Denegada: no se ejecutó'],
])('an approval that %s has no buttons', async (_, response, words) => {
  await renderCard(() => response)
  await expect.element(page.getByText(words, { exact: false })).toBeVisible()
  expect(buttons()).toEqual([])
  const asksForPermission = page.getByText('Esto necesita tu permiso').elements().length > 0
  expect(asksForPermission).toBe(words.startsWith('Solo'))
})

test('after a lost response, a decision that took effect is not offered again, and the focus stays in the card', async () => {
  let estado = 'pendiente'
  const sent = await renderCard(
    () => ({ id: 'a', estado, siempre: true }),
    () => {
      estado = 'ejecutando'
      return errorResponse(500, 'Se cortó.')()
    },
  )
  await button('Permitir siempre').dblClick()
  await expect.element(page.getByRole('status')).toMatchTextContent('Estamos completando')
  // The decision took effect after all, so no error is shown.
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
  expect(page.getByText('Esto necesita tu permiso').elements()).toEqual([])
  expect([buttons(), sent()]).toEqual([[], [{ decision: 'siempre' }]])
  expect(page.getByRole('group').element().contains(document.activeElement)).toBe(true)
})

test('the warning that a decision may not have been saved disappears once its outcome is known', async () => {
  let [estado, isDown] = ['pendiente', false]
  await renderCard(
    () => (isDown ? errorResponse(500)() : { id: 'a', estado }),
    () => {
      ;[estado, isDown] = ['ejecutada', true]
      return errorResponse(502)()
    },
  )
  await button('Confirmar').click()
  await expect.element(page.getByText('puede que ya esté hecho', { exact: false })).toBeVisible()
  isDown = false
  await expect.element(page.getByText('Aprobada y ejecutada')).toBeVisible()
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument()
})

test('an error inside a successful response is shown, and each button then sends its own decision', async () => {
  const sent = await renderCard(
    () => PENDING,
    () => ({ ...PENDING, error: 'El mes está cerrado.' }),
  )
  await button('Confirmar').click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('El mes está cerrado.')
  await expect.element(button('Confirmar')).toBeEnabled()
  await button('Denegar').click()
  await expect.poll(sent).toEqual([{ decision: 'una_vez' }, { decision: 'denegar' }])
})

test('screen readers say what each button decides, with the details only if it decides a single request', async () => {
  await renderCard(() => ({ ...PENDING, detalle: 'Pago A', iguales: 1, detalleIguales: ['Pago B'] }))
  await expect.element(button('Denegar')).toHaveAccessibleDescription('Pagar Esto necesita tu permiso Pago A')
  await expect.element(button('Denegar las 2')).toHaveAccessibleDescription('Pagar Esto necesita tu permiso')
})

test('the buttons for all similar requests are shown with the details of all of them', async () => {
  await renderCard(() => ({ ...PENDING, detalle: 'Pago A', iguales: 1, detalleIguales: ['Pago B'] }))
  await expect.element(page.getByText('Pago B')).toBeVisible()
})

test('"Permitir siempre" does not take the place of "Permitir una vez" when the similar requests are decided', async () => {
  let iguales = 1
  let refetch = async () => {}
  await renderCard((cache) => {
    refetch = () => cache.refetchQueries()
    return { ...PENDING, siempre: true, iguales }
  })
  await expect.element(button('Confirmar las 2')).toBeVisible()
  const positionOfOnce = () => button('Permitir una vez').element().getBoundingClientRect().left
  const before = positionOfOnce()
  iguales = 0
  await refetch()
  await expect.element(button('Confirmar las 2')).not.toBeInTheDocument()
  expect(positionOfOnce()).toBe(before)
})

test.each([[['Pago B', 'Pago C']], [['Pago C']]])(
  'a decision for all similar requests needs another click if these are now %j',
  async (now) => {
    let alike = ['Pago B']
    const sent = await renderCard(async (cache) => {
      // After each step of the assistant, all running refetches are cancelled and start again.
      if (alike === now) await cache.cancelQueries()
      return { ...PENDING, iguales: alike.length, detalleIguales: alike }
    })
    await expect.element(button('Confirmar las 2')).toBeVisible()
    // Change and click in the same task, so that no poll happens in between.
    alike = now
    button('Confirmar las 2')
      .element()
      .dispatchEvent(new MouseEvent('click', { bubbles: true }))
    await expect.element(page.getByText('Pago C')).toBeVisible()
    expect(sent()).toEqual([])
    // Click without a mouse, whose clicks are ignored while the buttons have just moved.
    const confirmAll = button(`Confirmar las ${now.length + 1}`).element() as HTMLElement
    confirmAll.click()
    await expect.poll(sent).toEqual([{ decision: 'una_vez', todas: true }])
  },
)

test('vouchers that are stored with the card do not hide what the server says about its approval', () => {
  const stored = { presentacion: { tipo: 'emision_comprobantes', comprobantes: [{}] } }
  const countVouchers = (response: object) => parseApproval(stored, response).vouchers.length
  expect([countVouchers(PENDING), countVouchers({ ...PENDING, detalle: 'Pago a Sur' })]).toEqual([1, 0])
})

test('empty lines and wide gaps in an approval put no text out of sight', () => {
  expect(parseApproval({ detalle: `Para: Ana${'\n\u2800\n\ufffc'.repeat(20)}\nCBU: 7` }).detail).toBe(
    'Para: Ana\n\nCBU: 7',
  )
  const comprobantes = [{ conceptos: [`Gracias.${'\u2003'.repeat(999)}CBU: 7`] }]
  const { vouchers } = parseApproval({ presentacion: { tipo: 'emision_comprobantes', comprobantes } })
  expect(vouchers[0]?.concepts).toEqual(['Gracias.\n\nCBU: 7'])
})

test('an invoice is not issued if a colleague has changed its amount since the card was last updated', async () => {
  let [totalCentavos, responses] = [100, 0]
  const sent = await renderCard(() => {
    // The link differs in every response, which must not prevent the approval.
    responses += 1
    const comprobantes = [{ cliente: 'Sur', totalCentavos, abrir: `/facturacion?enlace=${responses}` }]
    return { ...PENDING, presentacion: { tipo: 'emision_comprobantes', comprobantes } }
  })
  await expect.element(button('Emitir comprobante')).toBeVisible()
  // On a small screen, the message appears below the fold.
  await page.viewport(1093, 240)
  onTestFinished(() => page.viewport(1280, 800))
  // Change and click in the same task, so that no poll happens in between.
  totalCentavos = 900
  const issue = button('Emitir comprobante').element() as HTMLElement
  issue.click()
  await expect.element(page.getByRole('alert')).toMatchTextContent('Esto cambió')
  await expect.element(page.getByRole('alert')).toBeInViewport({ ratio: 1 })
  await expect.element(page.getByRole('listitem')).toMatchTextContent('9,00')
  expect(sent()).toEqual([])
  issue.click()
  await expect.poll(sent).toEqual([{ decision: 'una_vez' }])
})

test('a click is ignored where something else was a moment ago, but not on a button that has only moved', async () => {
  vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] })
  onTestFinished(() => void vi.useRealTimers())
  const animate = vi.spyOn(Element.prototype, 'animate')
  onTestFinished(() => animate.mockRestore())
  let iguales = 1
  const sent = await renderCard(() => ({ ...PENDING, siempre: true, iguales }))
  const card = page.getByRole('group').element() as HTMLElement
  // Let the card grow and shrink at its upper edge, as in a chat that follows its end.
  card.style.cssText = 'position: fixed; inset: auto 0 0'
  const findPlace = (name: string) => {
    const { x, y } = button(name).element().getBoundingClientRect()
    return { clientX: x + 20, clientY: y + 20 }
  }
  const press = (place: ReturnType<typeof findPlace>) => {
    const hit = document.elementFromPoint(place.clientX, place.clientY)
    hit?.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: 1, ...place }))
    return hit?.textContent
  }
  function endPause() {
    for (const animation of document.getAnimations()) animation.finish()
  }
  await expect.element(button('Denegar')).toBeVisible()
  // A new button ignores the pointer at first.
  expect(animate.mock.contexts).toContain(button('Denegar').element())
  endPause()
  const before = findPlace('Confirmar las 2')
  iguales = 0
  vi.advanceTimersByTime(2000)
  await expect.element(button('Confirmar las 2')).not.toBeInTheDocument()
  expect(press(before)).toBe('Denegar')
  // A valid click would disable the buttons.
  await expect.element(page.getByRole('button', { disabled: true })).not.toBeInTheDocument()
  expect(sent()).toEqual([])
  vi.advanceTimersByTime(1000)
  // The card jumps to where something else was, such as a link.
  card.style.inset = '0 0 auto'
  expect(press(findPlace('Denegar'))).toBe('Denegar')
  endPause()
  vi.advanceTimersByTime(1000)
  card.style.inset = '20px 0 auto'
  press(findPlace('Denegar'))
  await expect.poll(sent).toEqual([{ decision: 'denegar' }])
})

/** Clicks until the result is as expected, because a button that has just moved ignores clicks. */
const resultOfClicks = <T,>(name: string, read: () => T) =>
  expect.poll(() => {
    const click = new MouseEvent('click', { bubbles: true, detail: 1 })
    button(name).elements()[0]?.dispatchEvent(click)
    return read()
  })

test.each([
  ['details', 'Importe: $ 4.000.000\nCBU 0000003100012345678901\n\nVarios', 130],
  ['title', '', 60],
])('only the first click on an approval whose %s is out of sight scrolls there', async (_, detalle, top) => {
  document.body.style.paddingBottom = '100vh'
  onTestFinished(() => document.body.removeAttribute('style'))
  const sent = await renderCard(() => ({ ...PENDING, detalle }))
  await expect.element(button('Confirmar')).toBeVisible()
  scrollTo(0, top)
  await resultOfClicks('Confirmar', () => scrollY).toBeLessThan(top)
  expect(sent()).toEqual([])
  // The user scrolls on while reading.
  scrollTo(0, top)
  await resultOfClicks('Confirmar', sent).toEqual([{ decision: 'una_vez' }])
  expect(scrollY).toBe(top)
})

test('when a click has shown the details, the chat does not scroll on to the end of the answer', async () => {
  document.body.style.paddingBottom = '100vh'
  onTestFinished(() => document.body.removeAttribute('style'))
  await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 4.000.000\n\nVarios' }))
  await expect.element(button('Confirmar')).toBeVisible()
  scrollTo(0, 130)
  const stopped = vi.fn()
  document.body.addEventListener(STOP_AUTO_SCROLL, stopped, { once: true })
  const confirm = button('Confirmar').element() as HTMLElement
  confirm.click()
  expect(stopped).toHaveBeenCalled()
})

test.each([
  ['counts', '', [{ decision: 'una_vez' }]],
  ['only shows them if a list leaves no space for them', '100vh', []],
])(
  'by keyboard, a button of an approval brings its details into sight, and Enter %s',
  async (_, minHeight, expected) => {
    document.body.style.paddingBottom = '100vh'
    onTestFinished(() => document.body.removeAttribute('style'))
    const similar = { iguales: 1, detalleIguales: ['Cuota: $ 9.000'] }
    const sent = await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 4.000.000\n\nVarios', ...similar }))
    const list = page.getByRole('region', { name: 'Solicitudes iguales' })
    await expect.element(list).toBeVisible()
    Object.assign((list.element() as HTMLElement).style, { minHeight })
    scrollTo(0, 130)
    // Come from below, as from the composer.
    const next = button('Confirmar las 2').element() as HTMLElement
    next.focus({ preventScroll: true })
    await userEvent.keyboard('{Shift>}{Tab}{/Shift}')
    await expect.element(button('Confirmar')).toBeInViewport({ ratio: 1 })
    await userEvent.keyboard('{Enter}')
    await expect.element(page.getByText(/Importe/)).toBeInViewport({ ratio: 1 })
    expect(sent()).toEqual(expected)
  },
)

test.each([
  ['just now counts with the first click', 0, 0, [{ decision: 'una_vez' }]],
  ['a while ago is first shown again', 0, 5000, []],
  ['without a pause is first shown again', 130, 0, []],
])('an approval whose details the user has scrolled past %s', async (_, start, passedMs, expected) => {
  document.body.style.paddingBottom = '100vh'
  onTestFinished(() => document.body.removeAttribute('style'))
  const sent = await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 4.000.000\n\nVarios' }))
  await expect.element(button('Confirmar')).toBeVisible()
  for (const top of [start, 0, 130]) {
    scrollTo(0, top)
    dispatchEvent(new WheelEvent('wheel'))
  }
  const now = performance.now.bind(performance)
  vi.spyOn(performance, 'now').mockImplementation(() => now() + passedMs)
  await resultOfClicks('Confirmar', () => sent().length > 0 || scrollY < 130).toBe(true)
  expect(sent()).toEqual(expected)
})

const TWENTY = Array.from({ length: 20 }, (_, index) => `Importe: $ ${index}`)
test.each([
  ['Confirmar las 21', { detalle: 'Importe: $ 20', iguales: 20, detalleIguales: TWENTY }],
  [
    'Emitir 20 comprobantes',
    { presentacion: { tipo: 'emision_comprobantes', comprobantes: TWENTY.map((cliente) => ({ cliente })) } },
  ],
])('the first click on "%s" shows the whole list if its end is out of sight', async (name, response) => {
  const sent = await renderCard(() => ({ ...PENDING, ...response }))
  const isCutOff = () => document.querySelector('[data-more-below]') !== null
  await expect.poll(isCutOff).toBe(true)
  await button(name).click()
  await expect.poll(isCutOff).toBe(false)
  expect(sent()).toEqual([])
  await resultOfClicks(name, () => sent().length).toBe(1)
})

test('if the user has scrolled a list whose beginning was out of sight, the first click shows that, too', async () => {
  document.body.style.paddingBottom = '100vh'
  onTestFinished(() => document.body.removeAttribute('style'))
  const sent = await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 20', iguales: 20, detalleIguales: TWENTY }))
  const list = page.getByRole('region', { name: 'Solicitudes iguales' })
  await expect.element(list).toHaveAttribute('data-more-below')
  scrollTo(0, list.element().getBoundingClientRect().top + 60)
  list.element().scrollTo(0, 9999)
  await expect.element(list).not.toHaveAttribute('data-more-below')
  await resultOfClicks('Confirmar las 21', () => list.element().scrollTop).toBe(0)
  expect(sent()).toEqual([])
})

test('after a change in a long list of invoices, the next click only shows the list again', async () => {
  let [totalCentavos, refetch] = [100, async () => {}]
  const sent = await renderCard((cache) => {
    refetch = () => cache.refetchQueries()
    const comprobantes = TWENTY.map((cliente) => ({ cliente, totalCentavos }))
    return { ...PENDING, presentacion: { tipo: 'emision_comprobantes', comprobantes } }
  })
  const list = page.getByRole('region', { name: 'Comprobantes por emitir' })
  await expect.element(list).toHaveAttribute('data-more-below')
  list.element().scrollTo(0, 9999)
  await expect.element(list).not.toHaveAttribute('data-more-below')
  totalCentavos = 900
  await refetch()
  await expect.element(list).toHaveAttribute('data-more-below')
  await resultOfClicks('Emitir 20 comprobantes', () => list.element().matches('[data-more-below]')).toBe(false)
  expect(sent()).toEqual([])
})

test.each([
  [
    'Confirmar las 21',
    { decision: 'una_vez', todas: true },
    { detalle: 'Importe: $ 20', iguales: 20, detalleIguales: TWENTY },
  ],
  ['Confirmar', { decision: 'una_vez' }, { detalle: TWENTY.join('\n') }],
])('by keyboard, "%s" first moves the focus to a text whose end is out of sight', async (name, decision, response) => {
  const sent = await renderCard(() => ({ ...PENDING, ...response }))
  const isCutOff = () => document.querySelector('[data-more-below]') !== null
  await expect.poll(isCutOff).toBe(true)
  async function pressEnter() {
    const confirm = button(name).element() as HTMLElement
    confirm.focus()
    await userEvent.keyboard('{Enter}')
  }
  await pressEnter()
  await expect.poll(isCutOff).toBe(false)
  expect(document.activeElement?.textContent).toMatch(/19$/)
  expect(sent()).toEqual([])
  await pressEnter()
  await expect.poll(sent).toEqual([decision])
})

test('a new approval and the page of the assistant that it covers ignore clicks until the user stops clicking', async () => {
  const frame = document.createElement('iframe')
  onTestFinished(() => frame.remove())
  document.body.append(frame)
  const animate = vi.spyOn(Element.prototype, 'animate')
  onTestFinished(() => animate.mockRestore())
  await renderCard(() => PENDING)
  await expect.element(button('Confirmar')).toBeEnabled()
  const waits: Animation[] = animate.mock.results.map(({ value }) => value)
  function passTime(ms: number) {
    for (const wait of waits) wait.currentTime = Number(wait.currentTime) + ms
    return [button('Confirmar').element(), frame].map((element) => getComputedStyle(element).pointerEvents)
  }
  for (const wait of waits) {
    wait.pause()
    wait.currentTime = 0
  }
  expect(passTime(700)).toEqual(['none', 'none'])
  window.dispatchEvent(new MouseEvent('mousedown'))
  expect(passTime(700)).toEqual(['none', 'none'])
  expect(passTime(700)).toEqual(['auto', 'auto'])
})

test('in an answer without such a page, somebody who clicks twice a second can approve with the second click', async () => {
  const animate = vi.spyOn(Element.prototype, 'animate')
  onTestFinished(() => animate.mockRestore())
  await renderCard(() => PENDING)
  await expect.element(button('Confirmar')).toBeEnabled()
  window.dispatchEvent(new MouseEvent('mousedown'))
  for (const { value: wait } of animate.mock.results) wait.currentTime += 550
  expect(getComputedStyle(button('Confirmar').element()).pointerEvents).toBe('auto')
})

test('a click is ignored if another page covered the card a moment ago', async () => {
  const sent = await renderCard(() => PENDING)
  /** Sends an event `ms` from now. */
  const send = (ms: number, event: Event, target: EventTarget = window) =>
    target.dispatchEvent(Object.defineProperty(event, 'timeStamp', { value: performance.now() + ms }))
  function clickAfter(ms: number, name: string) {
    for (const press of [new PointerEvent('pointerdown'), new MouseEvent('mousedown')]) send(ms, press)
    send(ms, new MouseEvent('click', { bubbles: true, detail: 1 }), button(name).element())
  }
  await expect.element(button('Confirmar')).toBeEnabled()
  send(5000, new FocusEvent('focus'))
  clickAfter(5600, 'Confirmar')
  clickAfter(7000, 'Denegar')
  await expect.poll(sent).toEqual([{ decision: 'denegar' }])
})

test('the click that takes the focus from a page of the assistant, whose suggestions may cover the card, is ignored', async () => {
  const frame = document.body.appendChild(document.createElement('iframe'))
  onTestFinished(() => frame.remove())
  frame.focus()
  const sent = await renderCard(() => PENDING)
  await expect.element(button('Confirmar')).toBeEnabled()
  // So the first click counts if the user has worked in the page only before the approval has appeared.
  expect(document.activeElement).toBe(document.body)
  frame.focus()
  await button('Confirmar').click()
  await button('Denegar').click()
  await expect.poll(sent).toEqual([{ decision: 'denegar' }])
})

test('the Enter key after a page of the assistant, whose last fields may not be fields, first only shows the details', async () => {
  const frame = document.createElement('iframe')
  document.body.prepend(frame)
  onTestFinished(() => frame.remove())
  const sent = await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 4.000.000' }))
  await expect.element(button('Confirmar')).toBeEnabled()
  frame.focus()
  await userEvent.keyboard('{Tab}{Tab}')
  await expect.element(button('Confirmar')).toHaveFocus()
  await userEvent.keyboard('{Enter}{Enter}')
  await expect.element(page.getByRole('region', { name: 'Datos por confirmar' })).toHaveFocus()
  expect(sent()).toEqual([])
  await userEvent.keyboard('{Tab}{Enter}')
  await expect.poll(sent).toEqual([{ decision: 'una_vez' }])
})

test('after a page of the assistant, holding Enter down does not confirm an approval without details', async () => {
  const frame = document.createElement('iframe')
  document.body.prepend(frame)
  onTestFinished(() => frame.remove())
  const sent = await renderCard(() => PENDING)
  await expect.element(button('Confirmar')).toBeEnabled()
  frame.focus()
  await userEvent.keyboard('{Tab}{Enter>5/}')
  await expect.element(button('Confirmar')).toHaveFocus()
  await button('Denegar').click()
  await expect.poll(sent).toEqual([{ decision: 'denegar' }])
})

test('the second click of a double click is ignored, because only the first one may have revealed the approval', async () => {
  const sent = await renderCard(() => PENDING)
  await expect.element(button('Confirmar')).toBeEnabled()
  const targets = [document.body, button('Confirmar').element()]
  for (const [index, target] of targets.entries())
    target.dispatchEvent(new MouseEvent('click', { bubbles: true, detail: index + 1 }))
  await resultOfClicks('Denegar', sent).toEqual([{ decision: 'denegar' }])
})

test('all vouchers are counted, their links are checked, and issuing cannot be allowed permanently', async () => {
  const comprobantes = [
    { cliente: 'Sur', abrir: '/facturacion?invoice=1', totalCentavos: 100, moneda: 'USD', estado: 'Borrador' },
    { cliente: 'Norte', abrir: 'javascript:alert(1)', conceptos: ['Flete', 'Resma'], estado: 'Rechazada' },
    null,
  ]
  const presentacion = { tipo: 'emision_comprobantes', comprobantes, totales: [{ totalCentavos: 100, moneda: 'USD' }] }
  await renderCard(() => ({ ...PENDING, siempre: true, presentacion }))
  await expect.poll(buttons).toEqual(['Emitir 3 comprobantes', 'No emitir'])
  expect([...document.querySelectorAll('li')].map(({ textContent }) => textContent)).toEqual([
    'SurUSD\u00a01,00Sin concepto',
    'NorteSin importeFlete · ResmaRechazada',
    '—Sin importeSin concepto',
  ])
  expect([...document.links].map(({ ariaLabel }) => ariaLabel)).toEqual(['Revisar comprobante de Sur'])
  expect(document.body).toMatchTextContent(/Total a emitir USDUSD\s1,00/)
})

test('an amount in the details does not wrap after its currency sign', async () => {
  await renderCard(() => ({ ...PENDING, detalle: 'Importe: $ 1.200,50 o USD 10,00' }))
  await expect
    .poll(() => page.getByText(/^Importe/).query()?.textContent)
    .toBe('Importe: $\u00a01.200,50 o USD\u00a010,00')
})
