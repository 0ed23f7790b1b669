import {
  BookOpenIcon,
  BuildingLibraryIcon,
  CollectionsIcon,
  InboxIcon,
  ShieldCheckIcon,
} from '#locale/brivokUiIcons.ts'

/** The labels of the areas, in Spanish in every language. */
export const closeAreaLabels = new Map([
  ['facturas', 'Facturas y vencimientos'],
  ['cobros', 'Cobros y acreditaciones'],
  ['bancos', 'Bancos y cuentas'],
  ['pagos', 'Órdenes de pago'],
  ['contabilidad', 'Libros contables'],
  ['stock', 'Stock e inventario'],
])

const ICONS = new Map([
  ['cobros', CollectionsIcon],
  ['bancos', BuildingLibraryIcon],
  ['pagos', ShieldCheckIcon],
  ['contabilidad', BookOpenIcon],
])

export const iconOfArea = (area: string) => ICONS.get(area) ?? InboxIcon
