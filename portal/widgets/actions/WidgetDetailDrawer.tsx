/*
 * Frames the records of a clicked point with a title, a subtitle and, where possible, a button
 * that filters the section by that point. Calendars use a wide dialog, other widgets a drawer, and
 * both contain the same `PointRecords` element. The component is open for as long as it is
 * rendered, so closing it is up to the caller's `onClose`.
 */
import { PlatformName } from '#core/platforms/PlatformBadge.tsx'
import { ActionButton } from '#core/ui/Button.tsx'
import { DetailDrawer } from '#kit/dialogs/DetailDrawer.tsx'
import { Dialog } from '#kit/dialogs/Dialog.tsx'
import { FilterIcon } from '#locale/brivokUiIcons.ts'
import { formatPeriod } from '#locale/formatDates.ts'
import { widgetTexts } from '#locale/texts/widgets.ts'
import { useTexts } from '#locale/translate.ts'
import { isGroupedByInstitution } from '../sourceLabels.ts'
import { formatCount, widgetValueFormat, withCurrencyOfPoint } from '../valueFormats.ts'
import { type PickedPoint, PointRecords } from './PointRecords.tsx'

type Props = PickedPoint & {
  onClose: () => void
  /** Filters the section. Returns false if the section has no such filter. */
  onFilter?: (key: string, value: string) => boolean
}

/** Shows the records that a point of a chart summarizes. */
export function WidgetDetailDrawer({ onClose, onFilter, ...picked }: Props) {
  const { w: widget, p: point } = picked
  const t = useTexts(widgetTexts)
  // Widgets grouped by institution show the name with its platform badge. Other keys go through
  // the period format.
  const title = isGroupedByInstitution(widget) ? (
    <PlatformName name={point.clave} size={24} className="flex" />
  ) : (
    formatPeriod(point.clave)
  )
  // Only a missing count is left out; a count of 0 is still shown.
  const recordsText =
    point.cantidad == null ? '' : `${formatCount(point.cantidad)} ${t('w.records', { n: point.cantidad })}`
  // Empty parts are removed before joining, so no separator is left at the end when there is no
  // count.
  const subtitle = [
    widget.titulo,
    widgetValueFormat(withCurrencyOfPoint(point, widget.fuente))(point.valor),
    recordsText,
  ]
    .filter(Boolean)
    .join(' · ')
  // The key remounts the records for another `ref`, so state inside the tables does not pass from
  // one point to the next.
  const records = <PointRecords key={point.ref} {...picked} />

  // Returns before the filter button is built, so calendars do not offer it.
  if (widget.tipo === 'calendario') {
    return (
      <Dialog
        title={title}
        subtitle={subtitle}
        closeLabel={t('w.close')}
        onClose={onClose}
        className="max-h-[90dvh] w-[clamp(min(600px,94vw),80vw,1200px)]"
      >
        {records}
      </Dialog>
    )
  }

  // Filters by `ref` but shows `clave` on the button. A point without `ref` gets no button, and
  // neither does a grouping other than these two. The click closes the drawer only if `onFilter`
  // returns true.
  const [key, value] = [widget.fuente?.agrupar, point.ref]
  const filterButton = onFilter && value && (key === 'plataforma' || key === 'comercio') && (
    <ActionButton
      type="button"
      variant="secondary"
      onClick={() => onFilter(key, value) && onClose()}
      className="-my-1 ml-auto max-w-full max-sm:hidden"
    >
      <FilterIcon />
      <span className="truncate">
        {t('w.filter_by')} {point.clave}
      </span>
    </ActionButton>
  )
  return (
    <DetailDrawer
      open
      onOpenChange={onClose}
      // Without `ref`, the drawer shows the records of the whole widget. So use the widget's title.
      {...(point.ref == null ? { title: widget.titulo } : { title, subtitle })}
      badge={filterButton}
      closeLabel={t('w.close')}
      overDialogs
      className="max-w-190 [--records-height:max(20rem,100dvh-14rem)] max-sm:[--records-height:max(20rem,100dvh-18rem)]"
    >
      {records}
    </DetailDrawer>
  )
}
