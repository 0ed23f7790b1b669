import { foldForSearch } from '#base/text.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

const HOME = 'America/Argentina/Buenos_Aires'

/** Cities that the browser's list of time zones lacks or has under another name. */
const ZONES = {
  'Buenos Aires': HOME,
  Londres: 'Europe/London',
  'Nueva York': 'America/New_York',
  Miami: 'America/New_York',
  'San Pablo': 'America/Sao_Paulo',
  México: 'America/Mexico_City',
  Roma: 'Europe/Rome',
  Tokio: 'Asia/Tokyo',
  Pekín: 'Asia/Shanghai',
}

function findTimeZone(place: string) {
  const name = foldForSearch(place)
  const ending = `/${name.replaceAll(' ', '_')}`
  return (
    Object.entries(ZONES).find(([city]) => foldForSearch(city) === name)?.[1] ??
    Intl.supportedValuesOf('timeZone').find((zone) => zone.toLowerCase().endsWith(ending))
  )
}

function getTimeInZone(zona: string, now: number) {
  const style = { timeZone: zona, dateStyle: 'short', timeStyle: 'short' } as const
  // The Swedish locale formats a date like ISO 8601, with 24 hours.
  const [fecha, hora] = new Intl.DateTimeFormat('sv-SE', style).format(now).split(' ')
  const offset = new Intl.DateTimeFormat('en-US', { timeZone: zona, timeZoneName: 'shortOffset' }).format(now)
  return { zona, fecha, hora, utc: offset.replace(/.*GMT/, 'UTC') }
}

function* answerTime({ demo, request }: ScriptContext): Steps {
  const places =
    /\ben ([^?.!]+)/i
      .exec(request.text)?.[1]
      ?.trim()
      .split(/\s*(?:,|\by\b)\s*(?:en )?/)
      .filter(Boolean) ?? []
  const argentina = getTimeInZone(HOME, demo.now())
  const otras = places.map((pedida) => {
    const zone = findTimeZone(pedida)
    return zone ? { pedida, ...getTimeInZone(zone, demo.now()) } : { pedida, error: 'Zona desconocida' }
  })
  yield toolCall('hora_actual', {}, { card: 'hora', tu_zona: HOME, tu_lugar: 'Buenos Aires', argentina, otras }, 500)
  yield say(`En Argentina son las **${argentina.hora}**.`)
}

export default [{ when: /que hora es/, example: '¿Qué hora es en Madrid?', steps: answerTime }] satisfies Script[]
