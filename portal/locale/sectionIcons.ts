/*
 * Maps the icon key of a section to the icon that is drawn for it. Most entries reuse icons from
 * the shared set, and a few are built from SVG path data with createIconFromPath. The table is
 * filled once at load, and sectionIcon is the lookup that also covers missing and unknown keys.
 */
import * as icons from './brivokUiIcons.ts'
import { createIconFromPath, type Icon } from './lineIcon.tsx'

/**
 * Keys are matched exactly, with no folding of case or accents, so "Envio" or "envío" would not
 * find "envio". Renaming a key turns sections that still use the old one into the board icon,
 * without an error. Icons made from a path are created here and not during the lookup, so repeated
 * lookups return the same icon.
 */
export const SECTION_ICONS: ReadonlyMap<string, Icon> = new Map([
  ['tablero', icons.BoardIcon],
  ['barras', icons.ChartBarIcon],
  ['linea', icons.ChartLineIcon],
  ['billetera', icons.WalletIcon],
  ['banco', icons.BuildingLibraryIcon],
  ['tarjeta', icons.CreditCardIcon],
  ['recibo', icons.ReceiptIcon],
  ['tienda', icons.StoreIcon],
  ['envio', createIconFromPath('M21 3 3 10l7.5 3.5L14 21ZM21 3 10.5 13.5')],
  ['estrella', icons.SparklesIcon],
  ['carpeta', icons.FolderIcon],
  ['calendario', icons.CalendarIcon],
  ['personas', icons.UsersIcon],
  ['caja', icons.BoxIcon],
  ['cobros', icons.CollectionsIcon],
  ['ventas', icons.ShoppingBagIcon],
  ['impuestos', icons.TaxesIcon],
  ['proveedores', icons.SuppliersIcon],
  ['clientes', icons.CustomersIcon],
  ['conciliacion', icons.ArrowsRightLeftIcon],
  [
    'inversiones',
    createIconFromPath('M5 20.5v-4M10 20.5v-6M15 20.5v-5M20 20.5V12M4 12l5.5-4.5 4 2.5L20 4M16 3.75h4.25V8'),
  ],
  ['documentos', icons.DocumentTextIcon],
  ['alertas', icons.AlertsIcon],
  [
    'resumen',
    createIconFromPath(
      'M9 4.5H7a2 2 0 0 0-2 2V19a2 2 0 0 0 2 2h10a2 2 0 0 0 2-2V6.5a2 2 0 0 0-2-2h-2M10 3h4a1 1 0 0 1 1 1v1a1 1 0 0 1-1 1h-4a1 1 0 0 1-1-1V4a1 1 0 0 1 1-1ZM8.5 11h7M8.5 14h7M8.5 17h4',
    ),
  ],
])

/**
 * Null, undefined and unknown keys get BoardIcon, the same icon as "tablero", so the result can be
 * rendered without a check.
 */
export const sectionIcon = (key?: string | null): Icon => SECTION_ICONS.get(key ?? '') ?? icons.BoardIcon
