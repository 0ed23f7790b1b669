import { expect, test } from 'vitest'
import type { Organization } from '#demo/accounts.ts'
import { companyOf } from '#demo/company/company.ts'
import { balanceOf } from '#demo/company/money/calculations.ts'
import { sumOf } from '#demo/company/sums.ts'
import { formatCents } from '#locale/formatNumbers.ts'
import { createChatDriver } from '#tests/support/chat.ts'
import { openPortal } from '#tests/support/portal.ts'

test('the guide opens the cash projection, and every other question gets its card', async () => {
  await using portal = await openPortal({ as: 'admin', today: '2026-06-15' })
  const { page, demo } = portal
  const chat = createChatDriver(page)
  const card = (title: string | RegExp) =>
    page.locator('[data-card]', { has: page.getByRole('heading', { name: title }) })

  await chat.send('¿Qué podés hacer?')
  await page.getByRole('searchbox', { name: 'Buscar capacidades' }).fill('proyeccion')
  await page.getByRole('button', { name: /Cómo viene la caja/ }).click()
  const company = companyOf(demo.organizations[0] as Organization, demo)
  const pesos = sumOf(company.money.accounts, (one) => (one.currency === 'ARS' ? (balanceOf(company, one) ?? 0) : 0))
  expect(await card('Proyección de caja').textContent()).toContain(`Saldo inicial${formatCents(pesos)}`)

  for (const [question, title] of [
    ['¿Cuánto entró este mes?', 'Cobros por entidad'],
    ['Resumí las liquidaciones de mayo', 'Resumen de movimientos'],
    ['¿Me cobraron de más en mayo?', 'Revisión de cobros'],
    ['¿Qué facturas están abiertas?', /^Comprobantes$/],
    ['Mostrame los últimos comprobantes', '8 comprobantes'],
    ['Quiero la lista de clientes', /^Clientes$/],
    ['Conciliá el Galicia', /Galicia/],
    ['¿Qué documentos leíste?', /^Documentos leídos$/],
    ['Leé las facturas de servicios', '6 documentos leídos'],
    ['Dale', 'Sistema de gestión'],
    ['¿Qué hora es en Madrid y Tokio?', 'La hora en el mundo'],
    ['¿Va a llover?', 'Clima en Quilmes'],
    ['¿A cuánto está el dólar?', /^Dólar$/],
    ['¿Qué promociones hay?', /^Promociones$/],
    ['¿Qué tengo agendado?', 'Próximos recordatorios y tareas'],
  ] as const) {
    await chat.send(question)
    await card(title).waitFor()
  }
  expect(await card('La hora en el mundo').textContent()).toMatch(
    /Madrid23:\d\d15\sjun\s2026 · UTC\+2Tokio06:\d\d16\sjun/,
  )
  expect(portal.pageErrors).toEqual([])
})
