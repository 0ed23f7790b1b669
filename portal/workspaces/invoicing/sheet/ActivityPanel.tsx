import { useQuery } from '@tanstack/react-query'
import { invoicingApi } from '#core/api/invoicing/invoicingApi.ts'
import { ScreenState } from '#kit/loading/ScreenState.tsx'
import { TableSkeleton } from '#kit/loading/TableSkeleton.tsx'
import { formatDateTime } from '#locale/formatDates.ts'

const HISTORY_ACTION_LABELS: Record<string, string> = {
  preparar_pedido_online: 'Preparamos el comprobante desde el pedido',
  pedido_online_cambio: 'El pedido cambió: revisá su comprobante',
  configurar_destinatario_factura: 'Confirmamos el correo del cliente',
  preparar_envio_factura: 'Preparamos el envío por correo',
  enviar_factura: 'Enviamos el comprobante por correo',
  reintentar_envio_factura: 'Se confirmó un nuevo intento de envío',
  envio_factura_pendiente_configuracion: 'No se envió por correo: revisá el destinatario y la cuenta conectada',
  crear_borrador: 'Preparamos el borrador',
  editar_borrador: 'Actualizamos el borrador',
  confirmar_emision: 'Se confirmó la emisión',
  autorizar_comprobante: 'ARCA autorizó el comprobante',
  comprobar_emision: 'Estamos verificando la respuesta',
  rechazar_emision: 'Se requiere revisar el comprobante',
  copiar_fuente: 'Tomamos los datos del documento',
  registrar_cobro: 'Registramos un cobro',
  cobro_detectado_banco: 'Cobro detectado automáticamente en banco',
  anular_cobro: 'Anulamos un cobro',
  descartar_borrador: 'Descartamos el borrador',
  revisar_emision: 'Se solicitó comprobar la emisión',
}

/** The history of an invoice. It is refetched whenever this panel is mounted. */
export function ActivityPanel({ id }: { id: string }) {
  const history = useQuery({
    queryKey: ['invoicing', 'history', id],
    queryFn: () => invoicingApi.history(id),
    staleTime: 0,
  })
  return (
    <ScreenState
      query={history}
      empty="Sin actividad registrada todavía."
      loading={<TableSkeleton rows={3} className="border-0" />}
    >
      {(entries) => (
        <ol className="ml-1 grid gap-3 border-l pl-4 text-compact">
          {[...entries.entries()].map(([index, { action, createdAt }]) => (
            <li
              key={index}
              className="relative before:absolute before:top-1.5 before:-left-5 before:size-1.75 before:rounded-full before:bg-muted"
            >
              {HISTORY_ACTION_LABELS[action] ?? 'Actualizamos el comprobante'}
              <p className="figures text-caption text-muted">{formatDateTime(createdAt)}</p>
            </li>
          ))}
        </ol>
      )}
    </ScreenState>
  )
}
