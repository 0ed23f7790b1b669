import { asRecord, asText } from '#base/values.ts'
import { getElement } from '../getElement.ts'

const form = getElement<HTMLFormElement>('form')
const button = getElement<HTMLButtonElement>('form button')
const errorMessage = getElement('#error')

function showError(text: string) {
  errorMessage.textContent = text
  errorMessage.hidden = !text
}

async function submitRevocation(fields: object): Promise<string> {
  const response = await fetch('/api/arrepentimiento', {
    method: 'POST',
    headers: {
      'content-type': 'application/json',
      // If the connection breaks, the browser may automatically repeat the request. The key tells the server that it is
      // the same request.
      'idempotency-key': crypto.getRandomValues(new Uint32Array(4)).join('-'),
    },
    body: JSON.stringify(fields),
  })
  const { code, error } = asRecord(await response.json().catch(() => undefined))
  if (response.ok && code) return String(code)
  throw new Error(
    asText(error) || `No pudimos guardar tu pedido. Volvé a intentar o escribinos a ${form.dataset.contact}.`,
  )
}

form.addEventListener('submit', async (event) => {
  event.preventDefault()
  const fields = Object.fromEntries(new FormData(form))
  const complete = asText(fields.name).trim() && /^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(asText(fields.email).trim())
  showError(complete ? '' : 'Completá tu nombre y un correo válido.')
  if (!complete) return

  button.disabled = true
  try {
    getElement('#code').textContent = await submitRevocation(fields)
    const recorded = getElement('#recorded')
    form.hidden = true
    recorded.hidden = false
    recorded.focus()
  } catch (error) {
    showError(error instanceof Error ? error.message : String(error))
    button.disabled = false
    // The button has lost the focus, because it was disabled. Return the focus, so that the Enter key tries again.
    if (document.activeElement === document.body) button.focus()
  }
})
