import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useCan } from '#core/access.ts'
import type { BanksData } from '#core/api/bankRecords.ts'
import type { SectionFilters } from '#core/api/boardRecords.ts'
import { meQuery } from '#core/session.ts'
import { PageSkeleton } from '#kit/loading/PageSkeleton.tsx'
import { ScreenAssistant } from '#sections/ScreenAssistant.tsx'
import { CARD_SHADOWS_IF_FLAT } from '../shared/analytics/Workspace.tsx'
import { AccessDenied } from '../shared/page/AccessDenied.tsx'
import { BanksCanvas } from './page/BanksCanvas.tsx'
import { BanksView } from './page/BanksView.tsx'
import { type BanksOptions, type BanksTab, useBanksPage } from './page/useBanksPage.ts'

type Props = { preview?: boolean; embedded?: boolean; filtros?: SectionFilters; initialData?: BanksData }

function BanksWorkspace(options: BanksOptions) {
  const banks = useBanksPage(options)
  const view = <BanksView banks={banks} />
  return options.framed ? (
    <BanksCanvas banks={banks}>{view}</BanksCanvas>
  ) : (
    <div className={CARD_SHADOWS_IF_FLAT}>{view}</div>
  )
}

export function BanksPage({ preview = false, embedded = false, filtros, initialData }: Props) {
  const framed = !preview && !embedded
  const me = useQuery(meQuery)
  const can = useCan()
  const [tab, setTab] = useState<BanksTab>('resumen')
  const company = me.data?.empresa ?? ''

  if (me.isPending && !preview) return <PageSkeleton />
  if (!can('ver_conciliacion')) {
    const accessNotice = <AccessDenied>Pedile a un administrador acceso a los bancos de tu empresa.</AccessDenied>
    return framed ? <BanksCanvas>{accessNotice}</BanksCanvas> : accessNotice
  }
  return (
    <>
      {/* Remount after a company switch, so that no filter, message or figure of the previous company stays. */}
      <BanksWorkspace
        key={company}
        framed={framed}
        preview={preview}
        filtros={filtros}
        initialData={initialData}
        company={company}
        tab={tab}
        setTab={setTab}
      />
      {framed && <ScreenAssistant section="bancos" titulo="Bancos" />}
    </>
  )
}
