// Measures a search among 60 accounts with 12 months each, on a processor four times slower than this one.
import type { DashboardRun } from '#core/api/bankAccountingRecords.ts'
import { addMonths } from '#locale/calendar.ts'
import { openPortal } from '#tests/support/portal.ts'
import { printMedians } from './measure.ts'
import { measureSlowestInteraction } from './measureSlowestInteraction.ts'

const CARDS = 'slowest letter over the cards (ms)'
const MATRIX = 'slowest letter over the matrix (ms)'
const BANKS = ['Galicia', 'Santander', 'BBVA', 'Macro', 'Nación']

/**
 * The confirmed matches are what remains of 100, so the other two must not add up to more. Here
 * they reach at most 69 + 8 = 77.
 */
function createMatchCounts(pendientes: number, propuestos: number) {
  return { total: 100, confirmados: 100 - pendientes - propuestos, propuestos, pendientes }
}

const tablero = Array.from(
  { length: 60 },
  (_, account): DashboardRun => ({
    corrida: `run-${account}`,
    nombre: `${BANKS[account % BANKS.length]} · Cuenta ${account + 1}`,
    mensual: Array.from({ length: 12 }, (_, month) => {
      // The first eight months have nothing pending, and only the last has proposals. For account
      // 7 in month 11, 77 % 70 leaves 7 pending and 7 % 9 gives 7 proposed, so 86 are confirmed.
      const side = createMatchCounts(month < 8 ? 0 : (account * month) % 70, month === 11 ? account % 9 : 0)
      return { mes: addMonths('2025-07', month), banco: side, contabilidad: side }
    }),
  }),
)

await using portal = await openPortal({ as: 'admin', path: null })
const { page } = portal
// The route must be in place before the page is opened, so that its first request already gets the
// sample accounts.
await page.route(/vista=tablero/, (route) => route.fulfill({ json: { tablero } }))
await page.goto('/s/conciliacion-bancaria')
await page.getByRole('tab', { name: 'Matriz y gráficos' }).click()
await page.getByRole('button', { name: '12m' }).click()
const browser = await portal.context.newCDPSession(page)
await browser.send('Emulation.setCPUThrottlingRate', { rate: 4 })

/** Types a search that leaves twelve accounts, and deletes it again. */
async function measureSlowestKeyPress(view: string) {
  await page.getByRole('tab', { name: view }).click()
  await page.getByRole('searchbox', { name: 'Buscar cuenta o banco…' }).focus()
  // Lets the change of view finish, so that its work does not slow down the first letter.
  await page.waitForTimeout(2000)
  return measureSlowestInteraction(page, async () => {
    // Of the five banks only Galicia contains "ali", and 60 accounts over five banks give it
    // twelve. Each key is held for 250 ms, which leaves time to render before the next. The three
    // Backspaces empty the box, so the next view starts with all accounts.
    for (const key of [...'ali', 'Backspace', 'Backspace', 'Backspace']) await page.keyboard.press(key, { delay: 250 })
  })
}

await printMedians(
  async () => ({
    [CARDS]: await measureSlowestKeyPress('Simple'),
    [MATRIX]: await measureSlowestKeyPress('Matriz y gráficos'),
  }),
  { [CARDS]: 50, [MATRIX]: 50 },
)
