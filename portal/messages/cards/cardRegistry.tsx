import type { ComponentType } from 'react'
import { messageTexts } from '#locale/texts/messages.ts'
import { textsIn } from '#locale/translate.ts'
import { optionalView } from '../optionalView.ts'
import { AppliedChanges } from './AppliedChanges.tsx'
import { appliedChange } from './gatherAppliedChanges.ts'
import type { CardProps } from './parseCard.ts'
import { FallbackCard } from './SummaryCard.tsx'

/** By card kind, the name of the component and of its file. */
const CARD_COMPONENTS = {
  subagente: 'TaskCard',
  tarea: 'TaskCard',
  aprobacion: 'ApprovalCard',
  conciliacion: 'ConciliacionCard',
  comprobantes: 'ComprobantesCard',
  hora: 'WorldClockCard',
  lista_objetos: 'ObjectListCard',
  resumen_registros: 'RecordsSummaryCard',
  resumen_caja: 'CashSummaryCard',
  actualizacion: 'DataUpdateCard',
  cobros_por_plataforma: 'CollectionsByPlatformCard',
  clima: 'WeatherCard',
  cotizaciones: 'ExchangeRatesCard',
  promociones: 'PromotionsCard',
  capacidades: 'CapabilitiesGuide',
}

export const cardRegistry = new Map<string, ComponentType<CardProps>>()

export const registerCard = (kind: string, component: ComponentType<CardProps>) => cardRegistry.set(kind, component)

function SingleChange({ card, l }: CardProps) {
  const titulo = card.titulo ?? textsIn(l, messageTexts)('msg.change_applied')
  return <AppliedChanges items={[appliedChange({ ...card.datos, titulo, resumen: card.resumen, hecho: true })]} />
}

for (const [kind, name] of Object.entries(CARD_COMPONENTS))
  registerCard(kind, optionalView<CardProps>(name, FallbackCard))
registerCard('resultado_api', SingleChange)
