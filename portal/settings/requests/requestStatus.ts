/*
 * Maps each known request state to its text key and pill tone, and tells which states are open.
 */
import type { ConnectionRequest } from '#core/api/platformRecords.ts'

export const requestStatus = {
  faltan_datos: { text: 'set.pedido_faltan', tone: 'warn' },
  lista_para_construir: { text: 'set.pedido_lista', tone: 'accent' },
  activa: { text: 'set.pedido_activa', tone: 'ok' },
  cancelada: { text: 'set.pedido_cancelada', tone: 'neutral' },
} as const

/**
 * An unknown state counts as not open.
 */
export const isOpenRequest = ({ estado }: ConnectionRequest) =>
  estado === 'faltan_datos' || estado === 'lista_para_construir'
