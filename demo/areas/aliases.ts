import { allows } from '#core/access.ts'
import type { StoreAlias, StoreAliases } from '#core/api/knowledge.ts'
import { companyOf } from '../company/company.ts'
import type { Demo } from '../demo.ts'
import { scopeOf } from '../routes/scopeOf.ts'

type Numbered = { number: string; name: string; group: string }

function aliasOf(tipo: string, { number, name, group }: Numbered, records: readonly unknown[] = []): StoreAlias {
  return { tipo, valor: number, nombre: name || null, grupo: group || null, registros: records.length }
}

export default function aliases(demo: Demo) {
  demo.api.get('/aliases', (c) => {
    const { session } = c.var
    const { trade, money } = companyOf(session.organisation, demo)
    // Names hold for the whole workspace, whichever company is selected.
    const { owns } = scopeOf(demo, { ...session, company: null })
    const storeSales = Map.groupBy(money.cardSales, ({ terminal }) => terminal.store)
    const terminalSales = Map.groupBy(money.cardSales, ({ terminal }) => terminal)
    const movements = Map.groupBy(money.movements, ({ account }) => account)
    const accounts = allows(session.user.access, 'ver_conciliacion') ? money.accounts : []

    return c.json<StoreAliases>({
      comercios: trade.stores
        .filter((store) => owns({ company: store.company, store }))
        .map((store) => {
          const sales = storeSales.get(store) ?? []
          const plataformas = [...new Set(sales.map(({ terminal }) => terminal.processor.platform))]
          return { ...aliasOf('comercio', store, sales), plataformas, ultimo: sales.at(-1)?.date ?? null }
        }),
      cuentas: accounts.filter(owns).map((account) => aliasOf('cuenta', account, movements.get(account))),
      terminales: money.terminals.filter(owns).map((terminal) => ({
        ...aliasOf('terminal', terminal, terminalSales.get(terminal)),
        comercio: terminal.store.number,
      })),
    })
  })
}
