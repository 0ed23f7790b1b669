import { StatTile } from '#kit/page/StatTile.tsx'
import { BellAlertIcon, ConfirmIcon, GlobeAltIcon } from '#locale/brivokUiIcons.ts'
import { formatQuantity } from '../../shared/figures.ts'
import { pluralize } from '../../shared/pluralize.ts'
import type { DunningRule, PortalLink, PortalSubmission } from '../records.ts'
import { isSubmissionPending, linkStateLabel } from './states.ts'

type Props = { links?: PortalLink[]; submissions?: PortalSubmission[]; stages?: DunningRule[] }

export function PortalTiles({ links, submissions, stages }: Props) {
  const pending = submissions?.filter(isSubmissionPending).length
  return (
    <>
      <StatTile
        label="Enlaces activos"
        value={formatQuantity(links?.filter((link) => linkStateLabel(link) === 'Activo').length)}
        detail={links && pluralize(links.length, 'creado', 'creados')}
        tone="blue"
        icon={GlobeAltIcon}
      />
      <StatTile
        label="Avisos por revisar"
        value={formatQuantity(pending)}
        detail={submissions && pluralize(submissions.length, 'recibido', 'recibidos')}
        tone={submissions && (pending ? 'amber' : 'green')}
        icon={ConfirmIcon}
      />
      <StatTile
        label="Reglas de recordatorio"
        value={formatQuantity(stages?.filter(({ activa }) => activa).length)}
        detail="Dunning escalonado"
        tone="violet"
        icon={BellAlertIcon}
      />
    </>
  )
}
