import { joinWithDots } from '#base/text.ts'
import type { DocumentDestination } from '#core/api/documentRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { DestinationIcon, PaperAirplaneIcon } from '#locale/brivokUiIcons.ts'
import { documentTexts } from '#locale/texts/documents.ts'
import { useTexts } from '#locale/translate.ts'
import { DEFAULT_PORT, DESTINATION_AUTH_KINDS } from './destinationDraft.ts'

/** Shows whether sending is real or simulated. Real sending also has an arrow and a solid border, not only a color. */
export function SendingModePill({ real }: { real: boolean }) {
  const t = useTexts(documentTexts)
  return (
    <Pill tone={real ? 'ok' : 'warn'} className={`border border-current ${real ? '' : 'border-dashed'}`}>
      {real && <PaperAirplaneIcon className="size-3" />}
      {t(real ? 'doc.real' : 'doc.sim')}
    </Pill>
  )
}

function formatAddress({ tipo, config }: DocumentDestination) {
  if (tipo === 'api') return config.url
  return joinWithDots(`${config.host}:${config.puerto ?? DEFAULT_PORT}/${config.servicio}`, config.tabla_cabecera)
}

export function DestinationHeading({ destination }: { destination: DocumentDestination }) {
  const t = useTexts(documentTexts)
  const { nombre, tipo, config, envio_real, mapeo } = destination
  const auth = config.autenticacion && DESTINATION_AUTH_KINDS[config.autenticacion]
  const api = auth && 'product' in auth ? auth.product : 'API'
  const address = formatAddress(destination)
  return (
    <div className="flex items-start gap-3">
      <span className="grid size-10 shrink-0 place-items-center rounded-control bg-accent-soft text-accent">
        <DestinationIcon className="size-5" />
      </span>
      <div className="min-w-0 flex-1">
        <div className="flex flex-wrap items-center gap-x-2 gap-y-1">
          <h4 className="wrap-anywhere font-semibold text-compact">{nombre}</h4>
          <Pill>{tipo === 'api' ? api : t('doc.oracle')}</Pill>
          <SendingModePill real={envio_real} />
          {mapeo && <Pill tone="accent">{`${t('doc.custom')} v${mapeo.version}`}</Pill>}
        </div>
        <p title={address} className="mt-0.5 truncate text-muted text-note">
          {address}
        </p>
      </div>
    </div>
  )
}
