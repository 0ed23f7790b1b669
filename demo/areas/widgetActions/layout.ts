import type { WidgetRecord } from '#core/api/boardRecords.ts'
import { rejectRequest } from '../../demo.ts'

function renumberWidgets(widgets: WidgetRecord[]) {
  for (const [posicion, widget] of widgets.entries()) widget.posicion = posicion
}

export function removeWidget(widgets: WidgetRecord[], widget: WidgetRecord) {
  widgets.splice(widgets.indexOf(widget), 1)
  renumberWidgets(widgets)
}

/** Changes either the width or the position of a widget. */
export function resizeOrMoveWidget(widgets: WidgetRecord[], widget: WidgetRecord, change: Record<string, unknown>) {
  const { ancho, posicion } = change
  if (ancho === 1 || ancho === 2 || ancho === 3) {
    widget.ancho = ancho
    // A number of columns would override the new width.
    delete widget.fuente?.distribucion?.columnas
  } else if (typeof posicion === 'number' && widgets[posicion]) {
    removeWidget(widgets, widget)
    widgets.splice(posicion, 0, widget)
    renumberWidgets(widgets)
  } else rejectRequest(400, 'Ese ancho o ese lugar no existe.')
}
