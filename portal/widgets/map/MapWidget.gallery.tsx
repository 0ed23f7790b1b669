/*
 * Gallery samples of the map: one mixes known and unknown places, the other has no points.
 */
import { LONG_NAME } from '#kit/samples.fixture.ts'
import { widgetValueFormat } from '../valueFormats.ts'
import { samplePoints, sampleValues } from '../widgets.fixture.ts'
import { MapWidget } from './MapWidget.tsx'

const PLACES = ['Bs. As.', 'CABA', 'Córdoba', 'Santa Fe', 'Mendoza', 'Tucumán', 'Chubut', 'Santiago del Estero']
const NOWHERE = ['Montevideo', 'AR-X', LONG_NAME, '', 'Sin informar']
/**
 * Thirteen values match the 8 + 5 keys; index 4, Mendoza, has its sign flipped to show the other
 * color.
 */
const values = sampleValues(13, 9e7).map((value, index) => (index === 4 ? -value : value) / (index + 1))

export const KeysOutsideTheMap = () => (
  <MapWidget points={samplePoints([...PLACES, ...NOWHERE], values)} f={widgetValueFormat()} />
)
export const Empty = () => <MapWidget points={[]} f={widgetValueFormat()} />
