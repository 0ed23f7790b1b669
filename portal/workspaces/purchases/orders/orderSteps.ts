import type { Step } from '../parts/steps.tsx'
import { purchasesApi } from '../purchasesApi.ts'
import type { PurchaseOrder } from '../records.ts'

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
    offered: ({ estado }) => estado === 'enviada' || estado === 'recibida_parcial',
    send: purchasesApi.recibirOrden,
    notice({ numero, depositoNombre }) {
      const warehouse = (depositoNombre ?? '').replace(/^depósito /i, '')
      return `Orden #${numero} recibida.${warehouse && ` El stock ingresó al depósito ${warehouse}.`}`
    },
  },
]
