import { expect, test } from 'vitest'
import { STOP_AUTO_SCROLL } from '#messages/scrollEvents.ts'
import { continuePausedAnswer, createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('a long conversation does not move while the user reads, older pages load and an answer grows', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { page } = portal
  const chat = createChatDriver(page)
  const turns = page.locator('[id^=turn-]')
  const distanceToEnd = () =>
    chat.transcript.evaluate((box) => Math.round(box.scrollHeight - box.scrollTop - box.clientHeight))
  await chat.transcript.getByRole('table').last().waitFor()
  await chat.send('demo: espera')
  await chat.waitForText('Empiezo por el stock.')
  await expect.poll(distanceToEnd).toBeLessThan(2)

  const oldest = page.locator(`#${await turns.first().getAttribute('id')}`)
  const loaded = await turns.count()
  const top = await chat.transcript.evaluate((box) => {
    box.scrollTop = 10
    return box.querySelector('[id^=turn-]')?.getBoundingClientRect().y ?? 0
  })
  await expect.poll(() => turns.count()).toBeGreaterThan(loaded)
  await chat.button('Ir al final').getByText('Respondiendo').waitFor()
  await continuePausedAnswer(portal.origin)
  await chat.waitForText('Listo: revisé el stock')
  expect(Math.abs(((await oldest.boundingBox())?.y ?? 0) - top)).toBeLessThan(2)

  await chat.button('Ir al final').click()
  await expect.poll(distanceToEnd).toBeLessThan(2)

  const question = /¿.*\?/.exec(await oldest.innerText())?.[0] ?? ''
  await chat.field.press('Control+f')
  await page.getByLabel('Buscar en esta conversación').fill(question)
  await page.getByRole('button', { name: 'Tú · Turno' }).click()
  await expect.poll(async () => Math.abs(((await oldest.boundingBox())?.y ?? 0) - 400)).toBeLessThan(150)
  expect(await oldest.evaluate((turn) => turn.contains(document.activeElement))).toBe(true)
})

test('the text that the user reads does not move while messages above it grow', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { transcript } = createChatDriver(portal.page)
  await transcript.getByRole('table').last().waitFor()
  const moved = await transcript.evaluate(async (box, stopAutoScroll) => {
    const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    const answers = [...box.querySelectorAll('article')]
    const read = answers.at(-4)
    await document.fonts.ready
    // While previews are loading, auto-scroll would undo a scroll that follows no wheel or key.
    box.dispatchEvent(new Event(stopAutoScroll))
    read?.scrollIntoView()
    await painted()
    const before = read?.getBoundingClientRect().y ?? 0
    // Simulate a diagram that appears above while the reader scrolls in the same frame.
    answers[0]?.style.setProperty('padding-top', '500px')
    box.scrollTop -= 30
    await painted()
    return (read?.getBoundingClientRect().y ?? 0) - before
  }, STOP_AUTO_SCROLL)
  expect(Math.round(moved)).toBe(30)
})

test('a conversation stays at its end when a preview replaces its placeholder, unless the user scrolls up by a key', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { transcript } = createChatDriver(portal.page)
  await transcript.getByRole('table').last().waitFor()
  await portal.page.waitForLoadState('networkidle')
  const scrollUp = (keys: { key: string; shiftKey?: boolean }) =>
    transcript.evaluate(async (box, pressed) => {
      const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
      box.scrollTop = box.scrollHeight
      await painted()
      // Act like Safari: for a moment, the card has neither its placeholder nor its preview. That moves the text as if
      // the user had scrolled up.
      box.querySelector('article')?.append(document.createComment('preview'))
      box.dispatchEvent(new KeyboardEvent('keydown', { ...pressed, bubbles: true }))
      box.scrollTop -= 420
      await painted()
      await painted()
      return Math.round(box.scrollHeight - box.scrollTop - box.clientHeight)
    }, keys)
  for (const keys of [{ key: 'PageUp' }, { key: ' ', shiftKey: true }]) {
    await expect.poll(() => scrollUp({ key: 'Shift' })).toBe(0)
    expect(await scrollUp(keys)).toBe(420)
  }
})

test('the end of an answer stays in view while the user moves the caret in the next message', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario' })
  const { transcript, field } = createChatDriver(portal.page)
  await transcript.getByRole('table').last().waitFor()
  await portal.page.waitForLoadState('networkidle')
  await field.focus()
  const distanceToEnd = await transcript.evaluate(async (box) => {
    const painted = () => new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
    box.scrollTop = box.scrollHeight
    await painted()
    document.activeElement?.dispatchEvent(new KeyboardEvent('keydown', { key: 'Home', bubbles: true }))
    // Simulate the last part of an answer.
    box.querySelector('article')?.style.setProperty('padding-bottom', '300px')
    await painted()
    await painted()
    return Math.round(box.scrollHeight - box.scrollTop - box.clientHeight)
  })
  expect(distanceToEnd).toBe(0)
})

test('a rejected edit is scrolled into view again, above its long answer', async () => {
  await using portal = await openPortal({ as: 'admin', path: '/c/diario', height: 600 })
  const { page, faults } = portal
  const chat = createChatDriver(page)
  await chat.send('demo: larga')
  await chat.button('Regenerar respuesta').waitFor()
  await chat.button('Editar mensaje').click()
  faults.add({ path: '/chat$', status: 429, error: 'Llegaste al límite.' })
  await page.getByRole('textbox', { name: 'Editar mensaje' }).press('Enter')
  const refusal = chat.transcript.getByText('Llegaste al límite.')
  await refusal.waitFor()
  await expect.poll(async () => ((await refusal.boundingBox())?.y ?? 0) > 60).toBe(true)
})
