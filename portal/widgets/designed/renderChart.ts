import { Error as ERRORS_ONLY, type Loader, logger, parse, View } from 'vega'
import { expressionInterpreter } from 'vega-interpreter'
import { compile } from 'vega-lite'
import { visualizationSpec } from './visualizationSpec.ts'

export type RenderedChart = { element: HTMLElement; release: () => void }

/** A chart that is too wide shrinks, but not below this scale. If it still does not fit, the user can scroll it. */
const MIN_SCALE = 0.85

const blockExternalData = () => Promise.reject(new Error('External data disabled'))
const BLOCKED_LOADER: Loader = {
  load: blockExternalData,
  http: blockExternalData,
  file: blockExternalData,
  sanitize: () => Promise.reject(new Error('External links disabled')),
}

/** Renders a chart into a new element that is not in the page yet. The previous chart stays visible in the meantime. */
export async function renderChart(
  inputs: Parameters<typeof visualizationSpec>,
  onTooltip: (value: unknown) => void,
): Promise<RenderedChart> {
  // Collect the errors that Vega logs while it runs, because its promise resolves in spite of them.
  const failures: unknown[] = []
  const log = logger(ERRORS_ONLY, undefined, (_method, _level, details) => void failures.push(...details))
  const { spec } = compile(visualizationSpec(...inputs), { logger: log })
  const element = document.createElement('div')
  let hoveredMark: EventTarget | null = null
  // Use the interpreter for expressions, because the content security policy forbids compiling text to code.
  const view = new View(parse(spec, undefined, { ast: true }), {
    renderer: 'svg',
    expr: expressionInterpreter,
    loader: BLOCKED_LOADER,
    logger: log,
    tooltip(_handler, event, _item, value) {
      // In Firefox, Vega reports that the pointer has left a mark after it has already reported the next mark. Ignore
      // this late report. Also ignore the call without an event that Vega makes when the chart is released.
      if (!value && event?.target !== hoveredMark) return
      hoveredMark = event.target
      onTooltip(value)
    },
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
