import { createSearchMatcher } from '#base/text.ts'
import type { ConnectionRequest, Platform, WaitingConnection } from '#core/api/platformRecords.ts'
import type { SettingsDetail } from '#kit/navStore.ts'
import type { sourceTexts } from '#locale/texts/sources.ts'
import type { Translator } from '#locale/translate.ts'
import { isOpenRequest } from '../requests/requestStatus.ts'

/** The fields that the filters compare. `access` tells whether the credentials are saved or an account is connected. */
export type Source = { name: string; description?: string; kind?: string; access: boolean }
export type SourceCard = Source & {
  key?: string
  status: string
  /** Whether the credentials are saved, but the portal cannot read the platform's data yet. */
  preparing: boolean
  detail: SettingsDetail
}
export type SourceFilters = { status: 'all' | 'saved' | 'available'; kind: string; search: string }

export const NO_FILTERS: SourceFilters = { status: 'all', kind: 'all', search: '' }

type Lists = {
  platforms?: Platform[]
  waiting?: WaitingConnection[]
  requests?: ConnectionRequest[]
}

/**
 * Returns one card for each platform. If there is an open request for the platform, the card shows that request. If the
 * credentials are saved but the portal cannot read the platform's data yet, the card says so.
 */
export function createSourceCards(
  { platforms = [], waiting = [], requests = [] }: Lists,
  t: Translator<typeof sourceTexts>,
) {
  const openRequests = requests.filter(isOpenRequest)
  const requested = new Set(openRequests.map(({ plataforma }) => plataforma))
  const waitingPlatforms = new Set(waiting.map(({ platform }) => platform))
  const platformFields = ({ platform, nombre, kind }: WaitingConnection) =>
    ({ key: platform, name: nombre, kind, detail: { kind: 'worker', id: platform } }) as const
  const preparing = { access: true, preparing: true, status: t('source.preparing') }

  const cards: SourceCard[] = [
    ...platforms
      .filter(({ platform }) => !requested.has(platform) && !waitingPlatforms.has(platform))
      .map((platform) => ({
        ...platformFields(platform),
        description: platform.description,
        access: Boolean(platform.conectada),
        preparing: false,
        status: t(platform.conectada ? 'source.saved' : 'source.available'),
      })),
    ...waiting
      .filter(({ platform }) => !requested.has(platform))
      .map((access) => ({ ...platformFields(access), ...preparing, description: t('source.waiting') })),
    ...openRequests.map(({ id, plataforma, nombre, tipo, conexion_cargada }) => ({
      key: plataforma,
      name: nombre,
      kind: tipo,
      detail: { kind: 'request', id } as const,
      ...(conexion_cargada
        ? { ...preparing, description: t('source.request_loaded') }
        : { access: false, preparing: false, status: t('source.complete'), description: t('source.request_missing') }),
    })),
  ]
  const { compare } = new Intl.Collator(t.language)
  return cards.sort((a, b) => Number(b.access) - Number(a.access) || compare(a.name, b.name))
}

export function matchesFilters({ name, description, kind, access }: Source, filters: SourceFilters): boolean {
  return (
    (filters.status === 'all' || access === (filters.status === 'saved')) &&
    (filters.kind === 'all' || kind === filters.kind) &&
    createSearchMatcher(filters.search)(name, description)
  )
}
