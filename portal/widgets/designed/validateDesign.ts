// If a design has several errors, the first check that fails provides the message. So the order of the checks matters,
// also within an object.
import {
  CHANNELS,
  COLUMN_TYPES,
  type DesignChannel,
  type DesignLayer,
  INTERPOLATIONS,
  MARKS,
  PALETTE_NAMES,
  SORT_ORDERS,
  VALUE_FORMATS,
  type VisualizationDesign,
} from '#core/api/visualizationRecords.ts'
import { reject, requireColumnName, requireKnownKeys, requireName, requireOneOf } from './checks.ts'

const BOOLEANS = [true, false]

/** Checks an optional value. Only `undefined` counts as missing; `null` is checked like any other value. */
const checkOptionalValue = <Checked>(value: unknown, check: (value: unknown) => Checked) =>
  value === undefined ? undefined : check(value)

const parseOptionalChoice = <Choice>(choices: readonly Choice[], value: unknown, message: string) =>
  checkOptionalValue(value, () => requireOneOf(choices, value, message))

const parseOptionalNumber = (value: unknown, min: number, max: number) =>
  checkOptionalValue(value, () =>
    typeof value === 'number' && value >= min && value <= max
      ? value
      : reject('La dimensión visual está fuera del rango permitido.'),
  )

const parseOptionalTitle = (value: unknown) => (value == null || value === '' ? undefined : requireName(value))

const requireColor = (value: unknown) =>
  typeof value === 'string' && /^#[0-9a-f]{6}$/i.test(value) ? value : reject('Usá un color sólido hexadecimal.')

/** Removes the properties that are undefined. */
export const omitUndefined = <Value extends object>(object: Value) =>
  Object.fromEntries(Object.entries(object).filter(([, value]) => value !== undefined)) as Value

function parseChannel(value: unknown): DesignChannel {
  const channel = requireKnownKeys(['field', 'type', 'title', 'format', 'zero', 'sort'], value)
  return omitUndefined({
    type: requireOneOf(COLUMN_TYPES, channel.type, 'Indicá el tipo de cada columna.'),
    zero: parseOptionalChoice(BOOLEANS, channel.zero, 'zero debe ser booleano.'),
    format: parseOptionalChoice(VALUE_FORMATS, channel.format, 'Formato desconocido.'),
    sort: parseOptionalChoice(SORT_ORDERS, channel.sort, 'Orden desconocido.'),
    field: requireColumnName(channel.field),
    title: checkOptionalValue(channel.title, requireName),
  })
}

function parseEncoding(value: unknown, mark: DesignLayer['mark']) {
  const given = requireKnownKeys(CHANNELS, value)
  if (!given.x && !given.y) reject('Cada capa necesita al menos un eje desde la fuente.')
  if ((given.x2 && !given.x) || (given.y2 && !given.y)) reject('Un rango necesita ambos extremos.')
  if (mark === 'text' && !given.text) reject('Las anotaciones toman su texto de una columna de la fuente.')
  const encoding: DesignLayer['encoding'] = Object.fromEntries(
    Object.entries(given).map(([name, channel]) => [name, parseChannel(channel)]),
  )
  if (mark === 'trail' && !(encoding.x && encoding.y && encoding.size?.type === 'quantitative')) {
    reject('La línea de grosor variable necesita ambos ejes y una columna numérica para el grosor.')
  }
  return encoding
}

function parseLayer(value: unknown): DesignLayer {
  const layer = requireKnownKeys(['mark', 'title', 'encoding', 'color', 'opacity', 'strokeWidth', 'interpolate'], value)
  const mark = requireOneOf(MARKS, layer.mark, 'Elegí una marca visual válida.')
  return omitUndefined({
    mark,
    interpolate: parseOptionalChoice(
      mark === 'line' || mark === 'area' ? INTERPOLATIONS : [],
      layer.interpolate,
      'La interpolación lineal o escalonada solo se aplica a líneas y áreas.',
    ),
    encoding: parseEncoding(layer.encoding, mark),
    color: checkOptionalValue(layer.color, requireColor),
    title: parseOptionalTitle(layer.title),
    opacity: parseOptionalNumber(layer.opacity, 0.05, 1),
    strokeWidth: parseOptionalNumber(layer.strokeWidth, 0.5, 6),
  })
}

function parseFacet(value: unknown) {
  const { field, title } = requireKnownKeys(['field', 'title'], value)
  return omitUndefined({ field: requireColumnName(field), title: parseOptionalTitle(title) })
}

/** Returns the design with trimmed names. Throws an error if anything in it is invalid. */
export function validateVisualizationDesign(value: unknown): VisualizationDesign {
  const { layers, palette, zoom, facet, height } = requireKnownKeys(
    ['layers', 'height', 'facet', 'palette', 'zoom'],
    value,
  )
  if (!Array.isArray(layers) || !layers.length) reject('Definí al menos una capa de datos.')
  return omitUndefined({
    layers: layers.map(parseLayer),
    palette: parseOptionalChoice(PALETTE_NAMES, palette, 'Paleta desconocida.'),
    zoom: parseOptionalChoice(BOOLEANS, zoom, 'zoom debe ser booleano.'),
    facet: checkOptionalValue(facet, parseFacet),
    height: parseOptionalNumber(height, 200, 640),
  })
}
