import type { Page } from 'playwright'

/** Returns what a user can do on the chat screen, in a browser or in the desktop program. */
export function createChatDriver(page: Page) {
  const field = page.getByRole('combobox', { name: 'Mensaje' })
  const transcript = page.getByRole('region', { name: 'Conversación', exact: true })
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  return {
    field,
    transcript,
    button,
    waitForText: (text: string | RegExp) => transcript.getByText(text).first().waitFor(),
    /** Click the button instead of pressing Enter, because the click waits until the composer is ready. */
    async send(text: string, how: 'Enviar' | 'Poner en cola' = 'Enviar') {
      await field.fill(text)
      await button(how).click()
    },
  }
}

/** Lets the demonstration continue the answer that "demo: espera" has stopped in the middle. */
export const continuePausedAnswer = (origin: string) =>
  fetch(`${origin}/__demo/conversations/release`, { method: 'POST' })
