import type { ConnectionRequest } from '#core/api/platformRecords.ts'
import { Pill } from '#core/ui/Pill.tsx'
import { settingsTexts } from '#locale/texts/settings.ts'
import { useTexts } from '#locale/translate.ts'
import { requestStatus } from './requestStatus.ts'

/** Shows the state of a request, or the server's own text if the portal does not know the state yet. */
export function RequestPill({ estado }: Pick<ConnectionRequest, 'estado'>) {
  const t = useTexts(settingsTexts)
  const status = Object.hasOwn(requestStatus, estado) ? requestStatus[estado] : undefined
  return <Pill tone={status?.tone}>{status ? t(status.text) : estado}</Pill>
}
