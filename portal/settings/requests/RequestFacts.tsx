/*
 * Lists what is known about a connection request as titled rows. `RequestFacts` derives each value
 * from the request, and `Fact` puts a pending text where a value is empty, so gaps stay visible.
 * The notes row is the exception: it disappears when there are no notes.
 */
import type { ReactNode } from 'react'
import type { ConnectionRequest } from '#core/api/platformRecords.ts'
import { safeWebUrl } from '#core/safeUrls.ts'
import { formatDateOrEmpty, formatHour } from '#locale/formatDates.ts'
import { platformKindLabel } from '#locale/platformLogos.ts'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { FACTS_CLASS } from '../parts/DetailView.tsx'

/**
 * The text key `set.via_…` is built from these values, so a new entry needs a matching text.
 */
const KNOWN_ACCESS_KINDS = ['portal', 'api', 'ftp', 'archivo', 'correo'] as const

/**
 * The fallback tests `children` for truth, so undefined or an empty string shows the pending text.
 * Several children arrive as an array, which is truthy, so such a row never falls back.
 */
function Fact({ title, children }: { title: string; children: ReactNode }) {
  const t = useTexts(settingsTexts)
  return (
    <div className="flex flex-wrap justify-between gap-x-4 py-3">
      <dt className="text-muted">{title}</dt>
      <dd className="wrap-anywhere ml-auto min-w-0 text-right">
        {children || <span className="text-warn">{t('set.pendiente')}</span>}
      </dd>
    </div>
  )
}

function renderPlatformLink(text: string) {
  // This check must come before `new URL`, which throws on text that is not a URL. Rejected text
  // is shown plain, and an accepted link shows only its host.
  const url = safeWebUrl(text)
  if (!url) return text
  return (
    <a href={url} target="_blank" rel="noreferrer" className="text-accent underline">
      {new URL(url).host}
    </a>
  )
}

export function RequestFacts({ request }: { request: ConnectionRequest }) {
  const t = useTexts(settingsTexts)
  const { acceso, url_portal, correo, conexion_cargada: loaded, programacion, notas } = request
  // `find` returns the narrow type, which keeps the text key typed. 'ftp' leads to `set.via_ftp`,
  // while an unknown kind gives undefined and the row shows `acceso` as it came.
  const accessKind = KNOWN_ACCESS_KINDS.find((known) => known === acceso)
  // Mail ignores the credential names. If there are none to join, the prefix and its dot are left
  // out and only the connection state remains.
  const requestedData = correo ? t('set.gmail_outlook') : request.credenciales?.join(', ')
  return (
    <dl className={FACTS_CLASS}>
      <Fact title={t('set.tipo')}>{platformKindLabel(request.tipo, t.language)}</Fact>
      <Fact title={t('set.via')}>
        {url_portal ? renderPlatformLink(url_portal) : accessKind ? t(`set.via_${accessKind}`) : acceso}
      </Fact>
      <Fact title={t('set.traer')}>{request.entidades?.join(', ')}</Fact>
      <Fact title={t('set.desde')}>{formatDateOrEmpty(request.desde_historico)}</Fact>
      <Fact title={t('set.prog')}>{programacion && `${t('set.auto_diaria')} ${formatHour(programacion.hora)}`}</Fact>
      <Fact title={t(correo ? 'set.tu_correo' : 'set.tus_datos')}>
        {requestedData && `${requestedData} · `}
        <span className={loaded ? 'text-ok' : 'text-warn'}>{t(loaded ? 'set.conectado' : 'set.sin_conectar')}</span>
      </Fact>
      {notas && <Fact title={t('set.notas')}>{notas}</Fact>}
    </dl>
  )
}
