import type { ComponentType } from 'react'
import { lazyComponent } from '#kit/loading/lazyComponent.tsx'
import { messageTexts } from '#locale/texts/messages.ts'
import { textsIn } from '#locale/translate.ts'
import { AppliedChanges } from './AppliedChanges.tsx'
import { parseAppliedChange } from './gatherAppliedChanges.ts'
import type { CardProps } from './parseCard.ts'

const TaskCard = lazyComponent(() => import('../tasks/TaskCard.tsx'), 'TaskCard')

/** The components by card kind. Each is loaded separately. */
const CARDS: Record<string, ComponentType<CardProps>> = {
  subagente: TaskCard,
  tarea: TaskCard,
  aprobacion: lazyComponent(() => import('../approvals/ApprovalCard.tsx'), 'ApprovalCard'),
  actualizacion: lazyComponent(() => import('../changes/DataUpdateCard.tsx'), 'DataUpdateCard'),
  conciliacion: lazyComponent(() => import('../reconciliation/ConciliacionCard.tsx'), 'ConciliacionCard'),
  comprobantes: lazyComponent(() => import('../lists/ComprobantesCard.tsx'), 'ComprobantesCard'),
  lista_objetos: lazyComponent(() => import('../lists/ObjectListCard.tsx'), 'ObjectListCard'),
  resumen_registros: lazyComponent(() => import('../summaries/RecordsSummaryCard.tsx'), 'RecordsSummaryCard'),
  resumen_caja: lazyComponent(() => import('../summaries/CashSummaryCard.tsx'), 'CashSummaryCard'),
  cobros_por_plataforma: lazyComponent(
    () => import('../summaries/CollectionsByPlatformCard.tsx'),
    'CollectionsByPlatformCard',
  ),
  hora: lazyComponent(() => import('../world/WorldClockCard.tsx'), 'WorldClockCard'),
  clima: lazyComponent(() => import('../world/WeatherCard.tsx'), 'WeatherCard'),
  cotizaciones: lazyComponent(() => import('../world/ExchangeRatesCard.tsx'), 'ExchangeRatesCard'),
  promociones: lazyComponent(() => import('../world/PromotionsCard.tsx'), 'PromotionsCard'),
  capacidades: lazyComponent(() => import('../guide/CapabilitiesGuide.tsx'), 'CapabilitiesGuide'),
}

export const cardRegistry = new Map(Object.entries(CARDS))

export const registerCard = (kind: string, component: ComponentType<CardProps>) => cardRegistry.set(kind, component)

function SingleChangeCard({ card, l }: CardProps) {
  const titulo = card.titulo ?? textsIn(l, messageTexts)('msg.change_applied')
  return <AppliedChanges items={[parseAppliedChange({ hecho: true, ...card.datos, titulo, resumen: card.resumen })]} />
}

registerCard('resultado_api', SingleChangeCard)
