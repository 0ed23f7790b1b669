import { centsToMoney } from '../../shared/figures.ts'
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
    isAvailable: ({ estado }) => estado === 'enviada' || estado === 'borrador',
    // The dialog's "Cancelar" button only closes the dialog, so cancelling the order needs another label.
    confirmation: ({ numero, proveedorNombre, totalCentavos, moneda }) => ({
      title: `¿Anulamos la orden #${numero}?`,
      message: `${proveedorNombre} · ${centsToMoney(totalCentavos, moneda)}. Una orden anulada no se puede recuperar.`,
      confirm: 'Anular orden',
      danger: true,
    }),
    send: purchasesApi.cancelarOrden,
    notice: ({ numero }) => `Orden #${numero} cancelada.`,
  },
  {
    label: 'Recibir stock',
    rowLabel: 'Recibir stock',
    busyLabel: 'Recibiendo…',
    variant: 'dark',
    permission: 'editar_datos',
    isAvailable: ({ estado }) => estado === 'enviada' || estado === 'recibida_parcial',
    send: (order) => purchasesApi.recibirOrden(order),
    notice({ numero, depositoNombre }) {
      const warehouse = (depositoNombre ?? '').replace(/^depósito /i, '')
      return `Orden #${numero} recibida.${warehouse && ` El stock ingresó al depósito ${warehouse}.`}`
    },
  },
]
