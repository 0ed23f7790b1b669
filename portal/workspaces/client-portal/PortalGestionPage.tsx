import { useQuery } from '@tanstack/react-query'
import { type ReactNode, useState } from 'react'
import { focusAncestorOnRemoval } from '#base/focusAncestorOnRemoval.ts'
import { useCan } from '#core/access.ts'
import { GlobeAltIcon } from '#locale/brivokUiIcons.ts'
import { OperationalPage } from '../shared/page/OperationalPage.tsx'
import { dataUnlessFailed } from '../shared/page/queryState.ts'
import { useWrites } from '../shared/page/useWrites.ts'
import { CreatedLinkStrip, type LinkToShare } from './management/CreatedLinkStrip.tsx'
import { LinkForm } from './management/LinkForm.tsx'
import { LinkList } from './management/LinkList.tsx'
import { PortalTiles } from './management/PortalTiles.tsx'
import { dunningRulesQuery, linksQuery, PAGE_KEYS, submissionsQuery } from './management/queries.ts'
import { RemindersTab } from './management/RemindersTab.tsx'
import { SubmissionsTab } from './management/SubmissionsTab.tsx'
import { isSubmissionPending } from './management/states.ts'

/**
 * A tab's content. Revoking, reviewing and deleting remove the clicked button, so focus must move to an element nearby.
 */
const TabContent = ({ children }: { children: ReactNode }) => (
  <div ref={focusAncestorOnRemoval} className="flex flex-col gap-4 outline-none">
    {children}
  </div>
)

export function PortalGestionPage() {
  const can = useCan()
  const [enabled, editable] = [can('ver_facturacion'), can('editar_datos')]
  const [tab, setTab] = useState<'enlaces' | 'envios' | 'dunning'>('enlaces')
  const [created, setCreated] = useState<LinkToShare>()
  const writes = useWrites(PAGE_KEYS)

  const links = useQuery({ ...linksQuery, enabled })
  const submissions = useQuery({ ...submissionsQuery, enabled })
  const stages = useQuery({ ...dunningRulesQuery, enabled })
  const lists = {
    links: dataUnlessFailed(links),
    submissions: dataUnlessFailed(submissions),
    stages: dataUnlessFailed(stages),
  }

  return (
    <OperationalPage
      icon={GlobeAltIcon}
      breadcrumb="Portal de clientes y cobranza"
      title="Cobranza automatizada y Portal externo"
      subtitle="Compartí un enlace seguro con cada cliente o proveedor para consultar su cuenta corriente, pagar online e informar pagos, y programá recordatorios escalonados."
      noAccessText={!enabled && 'Pedile a un administrador acceso a facturación y cobranza.'}
      figures={[links, submissions, stages]}
      writes={writes}
      tiles={<PortalTiles {...lists} />}
      strip={created && <CreatedLinkStrip key={created.path} {...created} />}
      tabs={{
        label: 'Secciones del portal',
        idBase: 'portal-gestion',
        value: tab,
        onChange: setTab,
        items: [
          {
            value: 'enlaces',
            label: 'Enlaces de portal',
            count: lists.links?.length,
            content: (
              <TabContent>
                {editable && <LinkForm writes={writes} onCreated={setCreated} />}
                <LinkList writes={writes} editable={editable} />
              </TabContent>
            ),
          },
          {
            value: 'envios',
            label: 'Avisos recibidos',
            count: lists.submissions?.filter(isSubmissionPending).length,
            content: (
              <TabContent>
                <SubmissionsTab writes={writes} editable={editable} />
              </TabContent>
            ),
          },
          {
            value: 'dunning',
            label: 'Recordatorios (Dunning)',
            count: lists.stages?.length,
            content: (
              <TabContent>
                <RemindersTab writes={writes} editable={editable} />
              </TabContent>
            ),
          },
        ],
      }}
    />
  )
}
