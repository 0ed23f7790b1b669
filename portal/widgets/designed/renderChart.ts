import { Error as ERRORS_ONLY, type Loader, logger, parse, View } from 'vega'
import { expressionInterpreter } from 'vega-interpreter'
import { compile } from 'vega-lite'
import { visualizationSpec } from './visualizationSpec.ts'

export type RenderedChart = { element: HTMLElement; release: () => void }

/** A drawing shrinks this far with its box before the box scrolls: long labels take it a little over the edge. */
const SMALLEST_SCALE = 0.85

const noData = () => Promise.reject(new Error('External data disabled'))
const NOTHING_FROM_OUTSIDE: Loader = {
  load: noData,
  http: noData,
  file: noData,
  sanitize: () => Promise.reject(new Error('External links disabled')),
}

/** Draws into an element that is not on the page yet, so that the chart before it can stay until this one is whole. */
export async function renderChart(
  inputs: Parameters<typeof visualizationSpec>,
  onTooltip: (value: unknown) => void,
): Promise<RenderedChart> {
  // The grammar logs what goes wrong while it runs, and resolves all the same.
  const failures: unknown[] = []
  const log = logger(ERRORS_ONLY, undefined, (_method, _level, details) => void failures.push(...details))
  const { spec } = compile(visualizationSpec(...inputs), { logger: log })
  const element = document.createElement('div')
  // Parsed trees and their interpreter: the content policy lets no text become code.
  const view = new View(parse(spec, undefined, { ast: true }), {
    renderer: 'svg',
    expr: expressionInterpreter,
    loader: NOTHING_FROM_OUTSIDE,
    logger: log,
    tooltip: (_handler, _event, _item, value) => onTooltip(value),
  })
  await view
    .initialize(element)
    .runAsync()
    .catch((error) => failures.push(error))
  const picture = element.querySelector('svg')
  if (failures.length || !picture) {
    view.finalize()
    throw new Error('The chart could not be drawn.', { cause: failures[0] })
  }
  element.style.minWidth = `${Math.floor(picture.width.baseVal.value * SMALLEST_SCALE)}px`
  return { element, release: () => void view.finalize() }
}
