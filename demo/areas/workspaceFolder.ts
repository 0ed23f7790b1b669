// The folder in which the agent works: its own notes and lists, and the last version of everything that it has
// delivered.
import { posix } from 'node:path'
import { hasPermission } from '#core/access.ts'
import type { WorkspaceItem } from '#core/api/fileRecords.ts'
import { formatCsv } from '#locale/csv.ts'
import type { Session } from '../accounts.ts'
import { loadHistory, type StoredFile } from '../agent/conversation.ts'
import { visibleConversations } from '../agent/conversations.ts'
import { companyOf } from '../company/company.ts'
import type { Counterparty } from '../company/trade/records.ts'
import type { Trade } from '../company/trade/trade.ts'
import { type Demo, rejectRequest } from '../demo.ts'
import { fileResponse, rejectMissingFile } from '../files/storedFiles.ts'

const NOTES = `# Criterios de trabajo

- Los pesos y los dólares nunca se suman: van por separado.
- Una factura está vencida desde el día siguiente a su vencimiento.
- Las listas de precios se muestran sin IVA.
- Ningún recordatorio sale sin que alguien lo apruebe.
`

const formatCounterpartyList = (counterparties: Counterparty[]) =>
  formatCsv(
    [
      ['Nombre', 'CUIT', 'Ciudad', 'Plazo'],
      ...counterparties.map(({ name, taxId, city, termDays }) => [name, taxId, city, termDays]),
    ],
    'semicolon',
  )

const sampleFilesByPath = ({ customers, suppliers }: Trade) => ({
  'datos/clientes.csv': formatCounterpartyList(customers),
  'datos/proveedores.csv': formatCounterpartyList(suppliers),
  'notas/criterios.md': NOTES,
})

/** Returns the files by path. Only users who may see the invoicing see the lists of customers and suppliers. */
function filesByPath(demo: Demo, session: Session): Map<string, StoredFile> {
  const { organization, user } = session
  const hasSampleFiles = organization.sample && hasPermission(user.access, 'ver_facturacion')
  const texts = Object.entries(hasSampleFiles ? sampleFilesByPath(companyOf(organization, demo).trade) : {})
  const delivered = visibleConversations(demo, session).flatMap(
    (conversation) => (conversation.hasNoFiles ? conversation : loadHistory(conversation)).deliveredFiles,
  )
  return new Map<string, StoredFile>([
    ...texts.map(
      ([ruta, text]) => [ruta, { name: posix.basename(ruta), bytes: new TextEncoder().encode(text) }] as const,
    ),
    ...delivered.sort((a, b) => a.createdAt - b.createdAt).map((file) => [`entregas/${file.name}`, file] as const),
  ])
}

export default function addWorkspaceFolderRoutes(demo: Demo) {
  demo.api.get('/workspace', (c) => {
    const files = [...filesByPath(demo, c.var.session)].sort(([a], [b]) => a.localeCompare(b))
    const items = [...Map.groupBy(files, ([ruta]) => posix.dirname(ruta))].flatMap(
      ([folder, inside]): WorkspaceItem[] => [
        { ruta: folder, tipo: 'carpeta' },
        ...inside.map(([ruta, { bytes }]) => ({ ruta, tipo: 'archivo' as const, bytes: bytes.length })),
      ],
    )
    return c.json({ items })
  })

  demo.api.get('/workspace/file', async (c) => {
    const file = filesByPath(demo, c.var.session).get(c.req.query('ruta') ?? '') ?? rejectMissingFile()
    if (c.req.query('download') === '1') return fileResponse(file)
    const { readPlainText } = await import('../files/read/readFile.ts')
    return c.json({ texto: readPlainText(file) ?? rejectRequest(415, 'Este archivo no es de texto.') })
  })
}
