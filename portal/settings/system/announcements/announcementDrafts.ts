/*
 * Holds three ready-made announcements in Spanish, each with a title, a body, an example request
 * and a labelled link into the portal.
 */
import type { EditedAnnouncement } from '#core/api/systemRecords.ts'

/**
 * Spread first into the drafts, so they start unpublished, with an empty id, no start or end and
 * no organization.
 */
const UNSAVED = { id: '', published: false, starts: null, ends: null, org: null }

/**
 * `satisfies` checks the entries against EditedAnnouncement, while `as const` keeps their literal
 * types.
 */
export const ANNOUNCEMENT_DRAFTS = [
  {
    ...UNSAVED,
    title: 'Tus comprobantes, en un solo lugar',
    body: 'Consultá lo emitido, encontrá a tus clientes y prepará tus próximas facturas desde BRIVOK.',
    example: 'Mostrame las facturas de este mes y cuáles quedan por cobrar.',
    label: 'Ir a facturación',
    href: '/facturacion',
  },
  {
    ...UNSAVED,
    title: 'Un tablero para tu empresa',
    body: 'Pedinos los gráficos, tablas y calendarios que necesitás para seguir tu negocio.',
    example: 'Armame un tablero de ventas por mes y un calendario de vencimientos en otra pestaña.',
    label: 'Empezar una conversación',
    href: '/',
  },
  {
    ...UNSAVED,
    title: 'Encontrá tus conexiones',
    body: 'Explorá los bancos, entidades y servicios que podés conectar a BRIVOK.',
    example: 'Quiero reunir los cobros de Mercado Pago y los movimientos de mi banco.',
    label: 'Ver conexiones',
    href: '/conexiones/',
  },
] as const satisfies EditedAnnouncement[]
