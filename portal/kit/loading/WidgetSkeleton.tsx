/*
 * Draws the loading placeholder of a widget, with a shape that resembles the content to come.
 * `WidgetSkeleton` looks up `tipo` in `KINDS_BY_SHAPE`, falls back to `DefaultSkeleton`, and
 * renders the result inside one `Skeleton`, which supplies the pulse and the announced label. The
 * shapes are built from the blocks in `skeletonShapes.tsx` and hold no state.
 */
import type { ComponentType } from 'react'
import type { WidgetKind } from '#core/api/boardRecords.ts'
import { classNames } from '#core/ui/classNames.ts'
import { viewTexts } from '#locale/texts/views.ts'
import { useTexts } from '#locale/translate.ts'
import { STANDALONE_CARD_IF_FLAT } from './ScreenState.tsx'
import {
  ChartShape,
  FigureCards,
  PillRow,
  repeat,
  Skeleton,
  SkeletonBlock,
  SkeletonCard,
  TableShape,
} from './skeletonShapes.tsx'

/**
 * `WidgetSkeleton` passes `variante` to whichever shape it picks, but only `FigureSkeleton` reads
 * it.
 */
type ShapeProps = { variante?: string | null }

/**
 * Size classes of the large figure by `variante`. A missing or unlisted `variante` gets 'h-8 w-40'
 * in `FigureSkeleton`.
 */
const FIGURE_SIZES = new Map([
  ['destacado', 'h-11 w-56'],
  ['compacto', 'h-6 w-28'],
])

const FigureSkeleton = ({ variante }: ShapeProps) => (
  <>
    <div className="flex items-center gap-3">
      <SkeletonBlock className={FIGURE_SIZES.get(variante ?? '') ?? 'h-8 w-40'} />
      <SkeletonBlock className="h-5 w-12 rounded-full" />
    </div>
    <SkeletonBlock className="w-28" />
  </>
)

/**
 * Brings its own card, so a shape that uses it belongs in `SHAPES_WITH_CARDS`. Otherwise
 * `WidgetSkeleton` would put a card around the card.
 */
const TableCardSkeleton = () => (
  <SkeletonCard className="space-y-3">
    <PillRow count={5} />
    <PillRow count={5} search />
    <TableShape cols={6} />
  </SkeletonCard>
)

/**
 * In a wide container the two middle cards share twelve columns, 7 + 5. In a narrow one they are
 * stacked.
 */
const DashboardSkeleton = () => (
  <>
    <FigureCards count={4} />
    <div className="grid @2xl:grid-cols-12 gap-3.5">
      <SkeletonCard className="@2xl:col-span-7">
        <ChartShape />
      </SkeletonCard>
      <SkeletonCard className="@2xl:col-span-5 space-y-3.5">
        <SkeletonBlock className="h-4 w-32" />
        <SkeletonBlock />
        {repeat(4, () => (
          <div className="flex justify-between gap-3">
            <SkeletonBlock className="w-28" />
            <SkeletonBlock className="w-16" />
          </div>
        ))}
      </SkeletonCard>
    </div>
    <TableCardSkeleton />
  </>
)

const LedgerSkeleton = () => (
  <>
    <FigureCards count={4} />
    <TableCardSkeleton />
  </>
)

const TableWidgetSkeleton = () => (
  <>
    <div className="flex justify-between gap-3">
      <SkeletonBlock className="h-7 w-44 rounded-compact" />
      <SkeletonBlock className="h-7 w-24 rounded-compact" />
    </div>
    <TableShape rows={5} compact />
  </>
)

/**
 * The ring is an empty round element with a thick border, so its hole shows whatever background
 * lies behind it.
 */
const DonutSkeleton = () => (
  <div className="flex items-center gap-7">
    <div className="size-33 shrink-0 rounded-full border-18 border-ink/7" />
    <div className="min-w-0 flex-1 space-y-4">
      {repeat(4, () => (
        <div className="flex items-center gap-2.5">
          <SkeletonBlock className="size-2.5 shrink-0 rounded-full" />
          <SkeletonBlock className="w-36" />
        </div>
      ))}
    </div>
  </div>
)

const ChartSkeleton = () => <ChartShape />

/**
 * 35 blocks in seven columns make five weeks.
 */
const MonthSkeleton = () => (
  <>
    <div className="flex items-center gap-2">
      <SkeletonBlock className="mr-auto h-5 w-32" />
      {repeat(2, () => (
        <SkeletonBlock className="size-7 rounded-compact" />
      ))}
    </div>
    <div className="grid grid-cols-7 gap-1.5">
      {repeat(35, () => (
        <SkeletonBlock className="h-12" />
      ))}
    </div>
  </>
)

const SummarySkeleton = () => (
  <>
    <div className="grid @sm:grid-cols-3 gap-3">
      {repeat(3, () => (
        <SkeletonBlock className="h-16 rounded-xl" />
      ))}
    </div>
    <TableShape rows={5} cols={4} compact />
  </>
)

const DefaultSkeleton = () => (
  <>
    <SkeletonBlock className="h-4 w-40" />
    <SkeletonBlock className="h-20" />
    <SkeletonBlock className="w-24" />
  </>
)

/**
 * The first row that lists a kind wins, so a kind should stand in one row only. The element type
 * rejects a misspelled kind, but a kind that is in no row causes no type error and gets
 * `DefaultSkeleton`.
 */
const KINDS_BY_SHAPE: Array<[ComponentType<ShapeProps>, WidgetKind[]]> = [
  [FigureSkeleton, ['kpi', 'progreso']],
  [DashboardSkeleton, ['ventas', 'banco']],
  [LedgerSkeleton, ['impuestos', 'liquidaciones', 'vista']],
  [TableWidgetSkeleton, ['tabla', 'desglose', 'objeto', 'ejecuciones', 'cronograma']],
  [
    ChartSkeleton,
    ['barras', 'columnas', 'apilado', 'linea', 'area', 'comparativo', 'cascada', 'flujo_caja', 'antiguedad'],
  ],
  [ChartSkeleton, ['visualizacion']],
  [DonutSkeleton, ['dona']],
  [MonthSkeleton, ['calendario', 'agenda']],
  [SummarySkeleton, ['conciliacion_bancaria', 'conciliacion_ventas', 'conciliacion_liquidaciones']],
  [SummarySkeleton, ['cierre', 'cobros_estado', 'inversiones', 'kanban']],
]

/** Skeletons that already consist of cards. They need no card around them. */
const SHAPES_WITH_CARDS: Array<ComponentType<ShapeProps>> = [DashboardSkeleton, LedgerSkeleton]

export function WidgetSkeleton({ tipo, variante }: ShapeProps & { tipo: string }) {
  const t = useTexts(viewTexts)
  // `tipo` is any string, while `includes` on a `WidgetKind[]` accepts only known kinds, hence the
  // cast. For example, 'dona' gives `DonutSkeleton`, and an unknown string gives
  // `DefaultSkeleton`. The result is also compared by identity with `SHAPES_WITH_CARDS` below, so
  // both lists must refer to the same component, not to a wrapper.
  const Shape = KINDS_BY_SHAPE.find(([, kinds]) => (kinds as string[]).includes(tipo))?.[0] ?? DefaultSkeleton
  return (
    <Skeleton
      label={t('kit.loading_card')}
      className={classNames(
        'space-y-3.5',
        !SHAPES_WITH_CARDS.includes(Shape) && `${STANDALONE_CARD_IF_FLAT} in-data-flat:p-4.5`,
      )}
    >
      <Shape variante={variante} />
    </Skeleton>
  )
}
