import { joinWithDots } from '#base/text.ts'
import { asRecord, asText } from '#base/values.ts'
import { PlatformTile } from '#core/platforms/PlatformTile.tsx'
import { Button } from '#core/ui/Button.tsx'
import { Card, CardContent, CardHeader, CardTitle } from '#core/ui/Card.tsx'
import { Pill, type PillTone } from '#core/ui/Pill.tsx'
import { openSettings } from '#kit/navStore.ts'
import { AlertCircleIcon } from '#locale/brivokUiIcons.ts'
import { formatDate } from '#locale/formatDates.ts'
import { chatTexts } from '#locale/texts/chat.ts'
import { type TextKey, useTexts } from '#locale/translate.ts'
import { nonBlankTexts } from '../cards/parts/cardValues.ts'
import { idAsText, type ToolResult } from '../results/toolResult.ts'
import { parseCredentialFields } from './credentialRules.ts'
import { PlatformCredentialsLauncher } from './PlatformCredentialsDialog.tsx'
import { SecureConnectionLauncher } from './SecureConnectionLauncher.tsx'

const REQUEST_STATE_LABELS = new Map<unknown, [TextKey<typeof chatTexts>, PillTone]>([
  ['faltan_datos', ['chat.faltan_datos', 'warn']],
  ['lista_para_construir', ['chat.lista_construir', 'accent']],
  ['activa', ['chat.activa', 'ok']],
  ['cancelada', ['chat.cancelada', 'neutral']],
])

type Props = { r: ToolResult; cid: string }

function NextStepButton({ r, cid }: Props) {
  const t = useTexts(chatTexts)
  const id = idAsText(r.id) ?? ''
  const form = { nombre: asText(r.nombre), cid }
  const fields = parseCredentialFields(r.campos)
  if (r.acceso === 'ftp' && !r.sftp_conectado) return <SecureConnectionLauncher workerRequestId={id} {...form} />
  if (r.acceso !== 'ftp' && !r.conexion_cargada && fields.length) {
    const platform = asText(r.plataforma)
    return <PlatformCredentialsLauncher platform={platform} fields={fields} valores={asRecord(r.datos)} {...form} />
  }
  const needed = r.correo ? 'chat.conectar_correo' : 'chat.cargar_datos'
  const open = () => openSettings('solicitudes', { kind: 'request', id })
  return <Button onClick={open}>{t(r.conexion_cargada ? 'chat.ver_pedido' : needed)}</Button>
}

/** A request for a new connection, with a button for the next step. */
export function WorkerRequestCard({ r, cid }: Props) {
  const t = useTexts(chatTexts)
  const [state, tone] = REQUEST_STATE_LABELS.get(r.estado) ?? []
  const since = asText(r.desde_historico) && `desde ${formatDate(asText(r.desde_historico))}`
  const summary = joinWithDots(nonBlankTexts(r.entidades).join(', '), since)
  return (
    <Card className="flex flex-col gap-3 p-4">
      <CardHeader className="gap-3">
        <PlatformTile platform={asText(r.plataforma)} kind={asText(r.tipo)} size={36} />
        <CardContent>
          <CardTitle>{asText(r.nombre)}</CardTitle>
          <p className="wrap-anywhere text-muted text-note">{summary || t('chat.solicitud_creada')}</p>
        </CardContent>
        <Pill tone={tone}>{state && t(state)}</Pill>
      </CardHeader>
      <ul className="flex flex-col gap-1.5 text-compact empty:hidden">
        {nonBlankTexts(r.faltantes).map((item, index) => (
          <li key={index} className="wrap-anywhere flex gap-2">
            <AlertCircleIcon className="mt-px text-warn" />
            {item}
          </li>
        ))}
      </ul>
      <div className="empty:hidden">
        <NextStepButton r={r} cid={cid} />
      </div>
    </Card>
  )
}
