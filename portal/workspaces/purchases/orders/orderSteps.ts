import { endSentence } from '#base/text.ts'
import type { Step } from '../parts/steps.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import type { PurchaseOrder } from '../records.ts'

export const awaitsGoods = ({ estado }: PurchaseOrder) => estado === 'enviada' || estado === 'recibida_parcial'

/** The state is the server's, so that this holds whatever was asked for. */
export const received = ({ numero, estado, depositoNombre }: PurchaseOrder) =>
  endSentence(
    `Orden #${numero} recibida${estado === 'recibida_parcial' ? ' en parte' : ''}. El stock ingresó al depósito ${depositoNombre}`,
  )

export const ORDER_STEPS: Step<PurchaseOrder>[] = [
  {
    label: 'Cancelar orden',
    rowLabel: 'Cancelar',
    busyLabel: 'Cancelando…',
    variant: 'danger',
    permission: 'editar_datos',
    offered: ({ estado }) => estado === 'enviada' || estado === 'borrador',
    send: purchasesApi.cancelarOrden,
    notice: ({ numero }) => `Orden #${numero} cancelada.`,
  },
  {
    label: 'Recibir stock',
    rowLabel: 'Recibir stock',
    busyLabel: 'Recibiendo…',
    variant: 'dark',
    permission: 'editar_datos',
    offered: awaitsGoods,
    send: purchasesApi.recibirOrden,
    notice: received,
  },
]
