import { foldForSearch } from '#base/text.ts'
import type { SectionRecord, TemplateRecord } from '#core/api/boardRecords.ts'
import type { Permission } from '#core/api/sessionRecords.ts'
import { MENU_MODULE_LIST } from '#kit/menuModules.ts'
import { BookOpenIcon, DocumentTextIcon } from '#locale/brivokUiIcons.ts'
import type { templateTexts } from '#locale/texts/templates.ts'
import type { TextKey } from '#locale/translate.ts'

/** What the gallery needs to know about a module, in addition to `MENU_MODULE_LIST`. */
const MODULES = [
  { id: 'bancos', categoria: 'Finanzas', words: 'bancos cuentas movimientos saldos tesoreria finanzas' },
  {
    id: 'facturacion',
    categoria: 'Ventas',
    words: 'facturacion facturas facturar arca ventas',
    Icon: DocumentTextIcon,
  },
  {
    id: 'compras',
    categoria: 'Operaciones',
    words: 'compras proveedores orden de compra ordenes pagos cuenta corriente operaciones',
  },
  {
    id: 'stock',
    categoria: 'Operaciones',
    words: 'stock inventario productos deposito depositos sku variantes kits operaciones',
  },
  { id: 'pos', categoria: 'Ventas', words: 'pos punto de venta mostrador caja turno arqueo ticket cobro ventas' },
  { id: 'correo', categoria: 'Comercial', words: 'correo correos mail enviar comercial' },
  {
    id: 'libros',
    categoria: 'Contabilidad',
    words: 'libros contabilidad contable asientos plan de cuentas mayor balance',
    Icon: BookOpenIcon,
  },
] as const

export const ORIGIN_LABELS = new Map<string, TextKey<typeof templateTexts>>([
  ['brivok', 'tpl.from_brivok'],
  ['empresa', 'tpl.from_company'],
  ['comunidad', 'tpl.from_community'],
])

export type GalleryQuery = { origin: string; search: string; category: string }

/**
 * Returns the modules and templates that match `query`. The server has already filtered `listed` by origin and search
 * text.
 */
export function filterGalleryEntries(
  query: GalleryQuery,
  listed: readonly TemplateRecord[],
  can: (permission: Permission) => boolean,
) {
  const permittedModules = MODULES.flatMap((module) => {
    const row = MENU_MODULE_LIST.find(({ id }) => id === module.id)
    return row && can(row.permission) ? { ...row, ...module } : []
  })
  const searchedWords = foldForSearch(query.search).trim().split(/\s+/)
  const modules = permittedModules.filter(
    ({ words }) => ['', 'brivok'].includes(query.origin) && searchedWords.every((word) => words.includes(word)),
  )
  const hasBanks = permittedModules.some(({ id }) => id === 'bancos')
  const templates = listed.filter(({ id }) => !(hasBanks && id === 'brivok.banco'))

  const found = [...modules, ...templates].flatMap(({ categoria }) => categoria || [])
  const categories = [...new Set(found)].sort((a, b) => a.localeCompare(b, 'es'))
  // Ignore a category whose button has disappeared. It would hide every card, and the user could not remove it.
  const category = categories.length > 1 && categories.includes(query.category) ? query.category : ''
  const isChosen = ({ categoria }: { categoria?: string }) => !category || categoria === category
  return { modules: modules.filter(isChosen), templates: templates.filter(isChosen), categories, category }
}

export type GalleryEntries = ReturnType<typeof filterGalleryEntries>
export type GalleryModule = GalleryEntries['modules'][number]

/** Whether there is already a section with the template's name. */
export const hasSectionForTemplate = ({ nombre }: TemplateRecord, board: readonly SectionRecord[] = []) =>
  board.some(({ titulo, canvas }) => !canvas && foldForSearch(titulo).trim() === foldForSearch(nombre).trim())
