import { Error as ERRORS_ONLY, type Loader, logger, parse, View } from 'vega'
import { expressionInterpreter } from 'vega-interpreter'
import { compile } from 'vega-lite'
import { visualizationSpec } from './visualizationSpec.ts'

export type RenderedChart = { element: HTMLElement; release: () => void }

/** How far a chart shrinks with its box before the box scrolls. Long labels make it slightly wider than the box. */
const MIN_SCALE = 0.85

const rejectData = () => Promise.reject(new Error('External data disabled'))
const BLOCKED_LOADER: Loader = {
  load: rejectData,
  http: rejectData,
  file: rejectData,
  sanitize: () => Promise.reject(new Error('External links disabled')),
}

/** Renders into an element outside the page, so that the previous chart can stay until the new one is complete. */
export async function renderChart(
  inputs: Parameters<typeof visualizationSpec>,
  onTooltip: (value: unknown) => void,
): Promise<RenderedChart> {
  // Vega only logs errors that happen while it runs, and resolves all the same.
  const failures: unknown[] = []
  const log = logger(ERRORS_ONLY, undefined, (_method, _level, details) => void failures.push(...details))
  const { spec } = compile(visualizationSpec(...inputs), { logger: log })
  const element = document.createElement('div')
  // Interpret the expressions, because the content security policy forbids turning text into code.
  const view = new View(parse(spec, undefined, { ast: true }), {
    renderer: 'svg',
    expr: expressionInterpreter,
    loader: BLOCKED_LOADER,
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
  element.style.minWidth = `${Math.floor(picture.width.baseVal.value * MIN_SCALE)}px`
  return { element, release: () => void view.finalize() }
}
