/*
 * Tests the company selector in a browser against a fake server: its label and checked item, what
 * a switch does to cached data and the address, when it asks about unsaved forms, and that it
 * waits for pending saves. Most tests render the selector and click through its menu, while the
 * last calls `selectCompany` directly. The query key 'widget' stands for data that belongs to the
 * selected company.
 */
import { QueryClient, useQuery } from '@tanstack/react-query'
import { beforeEach, expect, test } from 'vitest'
import { page } from 'vitest/browser'
import { fetchBeforeSwitch } from '#core/api/request.ts'
import { runUserAction } from '#core/api/write.ts'
import { errorResponse, fakeServer } from '#tests/support/fakeServer.ts'
import { renderScreen } from '#tests/support/renderScreen.tsx'
import { ConfirmDialogHost } from '../dialogs/ConfirmDialogHost.tsx'
import { useLeaveCheck } from '../fields/useLeaveCheck.ts'
import { ScreenState } from '../loading/ScreenState.tsx'
import { closeTopBarDialog } from '../navStore.ts'
import { CompanySelector } from './CompanySelector.tsx'
import { selectCompany } from './sessionChanges.ts'

const empresas = [
  { id: 'n', nombre: 'norte' },
  { id: 's', nombre: 'sur' },
]
// An open dialog is kept in a store outside the components, so it could otherwise carry over into
// the next test.
beforeEach(closeTopBarDialog)

const trigger = (label: string) => page.getByRole('button', { name: `Empresa seleccionada: ${label}` })

// The cases in order: no company selected, a known one, one that is not in the list, and a session
// without a list, which shows the capitalized `org`. In the third case no menu item may be
// checked.
test.each([
  [{ empresas }, 'Todas las empresas', ['Todas las empresas']],
  [{ empresas, empresa: 'sur' }, 'Sur', ['SurUsar en toda la aplicación']],
  [{ empresas, empresa: 'oeste' }, 'Empresa no disponible', []],
  [{}, 'Cruz', ['Cruz']],
])('a session of %j shows "%s"', async (session, label, checked) => {
  fakeServer({ 'GET /api/auth/me': { username: 'ana', org: 'cruz', ...session } })
  await renderScreen(<CompanySelector />)
  await trigger(label).click()
  await expect.element(page.getByRole('menu')).toBeVisible()
  expect([...document.querySelectorAll('[aria-checked=true]')].map(({ textContent }) => textContent)).toEqual(checked)
})

test('a rejected switch keeps all data; an accepted one removes the data of the other company', async () => {
  // The handler calls this variable on each request, so the test can turn the refusal into a
  // success halfway through.
  let response: () => unknown = errorResponse(403, 'Sin acceso a esa empresa.')
  fakeServer({
    'GET /api/auth/me': { username: 'ana', org: 'cruz', empresas },
    'POST /api/auth/company': () => response(),
  })
  // The address starts with a company filter and a tab. After the switch only `tab=iva` may
  // remain, because the filter names a company of the old selection.
  const { cache, router } = await renderScreen(<CompanySelector />, { at: '/libros?empresa=n&tab=iva' })
  // A marker in the cache: it still reads 1000 if the data was kept, and undefined if it was
  // removed.
  cache.setQueryData(['widget'], 1000)
  async function chooseSouth() {
    await trigger('Todas las empresas').click()
    await page.getByRole('menuitemradio', { name: /^Sur/ }).click()
  }

  await chooseSouth()
  await expect.element(page.getByRole('alert')).toHaveTextContent('Sin acceso a esa empresa.')
  expect(cache.getQueryData(['widget'])).toBe(1000)

  response = () => ({ empresa: 's' })
  await chooseSouth()
  await expect.element(trigger('Sur')).toHaveFocus()
  await expect.poll(() => router.state.location.search).toBe('?tab=iva')
  expect(cache.getQueryData(['widget'])).toBeUndefined()

  // Choosing the company that is already selected must not remove anything, so the new marker has
  // to survive.
  cache.setQueryData(['widget'], 2000)
  await trigger('Sur').click()
  await page.getByRole('menuitemradio', { name: /^Sur/ }).click()
  // Wait until the selector is enabled again before reading the cache. A check made too early
  // would pass even if the data were removed a moment later.
  await expect.element(trigger('Sur')).toHaveAttribute('aria-disabled', 'false')
  expect(cache.getQueryData(['widget'])).toBe(2000)
})

function Typed({ form }: { form: string }) {
  // The form always counts as changed. Its name is also the message, so the dialog's text reveals
  // which form has asked.
  useLeaveCheck({ changed: true, message: form })
  return <p>{form}</p>
}

test('the switch asks about a form that closes with the old records, but not about one that stays', async () => {
  fakeServer({
    'GET /api/auth/me': { username: 'ana', org: 'cruz', empresas },
    'POST /api/auth/company': { empresa: 's' },
    'GET /api/suppliers': ['Papelera'],
  })
  // This form is rendered from the 'widget' query, so it closes when the switch removes those
  // records. The form 'Al lado.' is outside the query and stays.
  const Suppliers = () => {
    const query = useQuery({ queryKey: ['widget'], queryFn: () => fetch('/api/suppliers').then((sent) => sent.json()) })
    return <ScreenState query={query}>{() => <Typed form="Con los registros." />}</ScreenState>
  }
  await renderScreen(
    <>
      <CompanySelector />
      <Typed form="Al lado." />
      <Suppliers />
      <ConfirmDialogHost />
    </>,
  )
  // The form must be on the page before the switch, or there would be nothing to ask about.
  await expect.element(page.getByText('Con los registros.')).toBeVisible()
  await trigger('Todas las empresas').click()
  await page.getByRole('menuitemradio', { name: /^Sur/ }).click()
  await expect.element(page.getByRole('dialog')).toMatchTextContent('Con los registros.')
  await page.getByRole('button', { name: 'Descartar cambios' }).click()
  await expect.element(trigger('Sur')).toBeVisible()
  // Discarding once must be enough. A second dialog would mean that the form that stays had asked
  // too.
  await expect.element(page.getByRole('dialog')).not.toBeInTheDocument()
})

test('what is still being saved reaches the server before the switch to another company', async () => {
  const done: string[] = []
  fakeServer({
    'POST /api/x': async () => {
      // The delay makes the save slower than the switch. If the switch did not wait, the order
      // would be 'chosen', 'saved'.
      await new Promise((end) => setTimeout(end, 300))
      done.push('saved')
    },
    'POST /api/auth/company': () => {
      done.push('chosen')
      return { empresa: 's' }
    },
  })
  // The save has to be first in the array, so that it is already under way when the switch starts.
  await Promise.all([
    fetchBeforeSwitch('/api/x', { method: 'POST' }),
    runUserAction(() => selectCompany(new QueryClient(), 's')),
  ])
  expect(done).toEqual(['saved', 'chosen'])
})
