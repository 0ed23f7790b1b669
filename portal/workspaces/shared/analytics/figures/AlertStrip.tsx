/*
 * Turns a list of alerts into a responsive grid of cards, one list item per alert. Each alert is
 * first classed as serious or not, which decides its icon and color, and its card is then wrapped
 * in a button only if the caller supplies a handler for it. The component keeps no state: figures
 * and actions come from the caller's functions on each render.
 */
import { Card } from '#core/ui/Card.tsx'
import { classNames } from '#core/ui/classNames.ts'
import { AlertCircleIcon, AlertsIcon, ChevronRightIcon } from '#locale/brivokUiIcons.ts'
import type { Icon } from '#locale/lineIcon.tsx'

/** An alert of any dataset. A serious alert has `tono: 'alerta'`, or `severidad: 'bad'` in the dataset of checks. */
type AnyAlert = { tipo: string; titulo: string; detalle: string; tono?: string; severidad?: string }

type Props<Alert> = {
  alerts: readonly Alert[]
  /** Returns the text at the right, such as an amount or a count. */
  figureOf?: (alert: Alert) => string
  /** Returns the click handler. An alert without one is a plain card. */
  actionOf?: (alert: Alert) => (() => void) | undefined
  seriousIcon?: Icon
}

export function AlertStrip<Alert extends AnyAlert>(props: Props<Alert>) {
  const { alerts, figureOf, actionOf, seriousIcon = AlertCircleIcon } = props
  if (!alerts.length) return null
  return (
    <ul className="grid @3xl:grid-cols-2 grid-cols-1 @3xl:gap-4.5 gap-3.5 low:gap-2.5">
      {alerts.map((alert) => {
        // Either field is enough, since a dataset may fill only one of them. Any other value, or
        // none, gives the warning style, and `seriousIcon` is then ignored.
        const serious = alert.tono === 'alerta' || alert.severidad === 'bad'
        const [AlertIcon, tone] = serious ? [seriousIcon, 'text-bad'] : [AlertsIcon, 'text-warn']
        const action = actionOf?.(alert)
        // The hover color depends on the `group` class of the button below, so a card without an
        // action does not react to the pointer.
        const card = (
          <Card className="@container flex items-start gap-2.5 px-4.5 py-3 low:py-1.5 text-left transition-colors group-hover:bg-soft max-sm:px-3">
            <AlertIcon className={classNames('mt-0.5 shrink-0', tone)} />
            <div className="wrap-anywhere min-w-0 flex-1 low:@3xl:flex low:@3xl:items-baseline low:@3xl:gap-x-3">
              <div className="flex flex-wrap justify-between gap-x-3 font-semibold low:@3xl:contents">
                <span>{alert.titulo}</span>{' '}
                <span className={classNames('figures low:@3xl:order-last low:@3xl:ml-auto', tone)}>
                  {figureOf?.(alert)}
                </span>
              </div>
              <div className="text-muted text-note">{alert.detalle}</div>
            </div>
            {action && <ChevronRightIcon className="mt-0.5 -mr-1 shrink-0 text-muted print:hidden" />}
          </Card>
        )
        // `tipo` is the key, so it must be unique within `alerts`. In two columns, the last of
        // three alerts is odd and fills the whole row; the last of four is not.
        return (
          <li key={alert.tipo} className="grid @3xl:last:odd:col-span-2">
            {action ? (
              <button type="button" onClick={action} className="group grid rounded-card">
                {card}
              </button>
            ) : (
              card
            )}
          </li>
        )
      })}
    </ul>
  )
}
