import { asText } from '#base/values.ts'
import { hasPermission } from '#core/access.ts'
import type { StoreAlias, StoreAliases } from '#core/api/knowledge.ts'
import type { Session } from '../accounts.ts'
import { companyOf } from '../company/company.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { parseBody } from '../routes/requestValues.ts'
import { requirePermission } from '../routes/requirePermission.ts'
import { scopeOf } from '../routes/scopeOf.ts'

type NumberedRecord = { number: string; name: string; group: string }

function toStoreAlias(
  tipo: string,
  { number, name, group }: NumberedRecord,
  records: readonly unknown[] = [],
): StoreAlias {
  return { tipo, valor: number, nombre: name === number ? null : name, grupo: group || null, registros: records.length }
}

/**
 * Returns the stores, bank accounts and terminals that the user may see, by `tipo`. Ignores the chosen company, because
 * the names of these records apply to the whole workspace.
 */
function findRenamableRecords(demo: Demo, session: Session) {
  const { trade, money } = companyOf(session.organization, demo)
  const { matches } = scopeOf(demo, { ...session, company: null })
  return {
    comercio: trade.stores.filter((store) => matches({ company: store.company, store })),
    cuenta: hasPermission(session.user.access, 'ver_conciliacion') ? money.accounts.filter(matches) : [],
    terminal: money.terminals.filter(matches),
  }
}

export default function addAliasRoutes(demo: Demo) {
  demo.api.get('/aliases', (c) => {
    const { session } = c.var
    const { money } = companyOf(session.organization, demo)
    const numbered = findRenamableRecords(demo, session)
    const storeSales = Map.groupBy(money.cardSales, ({ terminal }) => terminal.store)
    const terminalSales = Map.groupBy(money.cardSales, ({ terminal }) => terminal)
    const movements = Map.groupBy(money.movements, ({ account }) => account)

    return c.json<StoreAliases>({
      comercios: numbered.comercio.map((store) => {
        const sales = storeSales.get(store) ?? []
        const plataformas = [...new Set(sales.map(({ terminal }) => terminal.processor.platform))]
        return { ...toStoreAlias('comercio', store, sales), plataformas, ultimo: sales.at(-1)?.date ?? null }
      }),
      cuentas: numbered.cuenta.map((account) => toStoreAlias('cuenta', account, movements.get(account))),
      terminales: numbered.terminal.map((terminal) => ({
        ...toStoreAlias('terminal', terminal, terminalSales.get(terminal)),
        comercio: terminal.store.number,
      })),
    })
  })

  demo.api.put('/aliases', async (c) => {
    const lists = new Map<unknown, NumberedRecord[]>(
      Object.entries(findRenamableRecords(demo, requirePermission(c.var.session, 'editar_tablero'))),
    )
    const { tipo, valor, nombre, grupo } = await parseBody(c)
    const record =
      lists.get(tipo)?.find(({ number }) => number === valor) ?? rejectRequest(404, 'No encontramos ese número.')
    // Without a name, every area shows the number again.
    record.name = asText(nombre).trim() || record.number
    record.group = asText(grupo).trim()
    return c.json({ ok: true })
  })
}
