import type { Page } from 'playwright'

/** The chat screen as a user handles it, in a browser or in the desktop program. */
export function chatOn(page: Page) {
  const field = page.getByRole('combobox', { name: 'Mensaje' })
  const transcript = page.getByRole('region', { name: 'Conversación', exact: true })
  const button = (name: string) => page.getByRole('button', { name, exact: true })
  return {
    field,
    transcript,
    button,
    shows: (text: string | RegExp) => transcript.getByText(text).first().waitFor(),
    /** The button waits until the composer is ready, which Enter would not. */
    async send(text: string, how: 'Enviar' | 'Poner en cola' = 'Enviar') {
      await field.fill(text)
      await button(how).click()
    },
  }
}

/** Lets the demonstration's agent go on with the answer that "demo: espera" holds half-way. */
export const releaseAnswer = (origin: string) => fetch(`${origin}/__demo/conversations/release`, { method: 'POST' })
