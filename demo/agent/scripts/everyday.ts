// Answers for which a real server would use the internet. Here the data is made up, and the answer says so.
import { addDays } from '#locale/calendar.ts'
import { dollarRateOn, nearestWorkingDay } from '../../company/calendar.ts'
import { formatMoney } from '../recordsForQuestion.ts'
import { type Script, type ScriptContext, type Steps, say, toolCall } from '../script.ts'

/**
 * Closes the weather, dollar and promotions answers. The agenda has its own wording.
 */
const INVENTED = 'Son datos de ejemplo: la demostración no busca en internet.'

/**
 * The position sets the hour: the first entry is 10:00 and the last 19:00. The reply says that
 * rain starts at 15, which is the sixth entry, so moving entries means changing that text too.
 */
const SKY = [
  ['despejado', 0],
  ['despejado', 0],
  ['variable', 10],
  ['nublado', 20],
  ['nublado', 35],
  ['llovizna', 55],
  ['lluvia', 70],
  ['tormenta', 80],
  ['llovizna', 45],
  ['nublado', 15],
] as const

function* answerWeather({ today }: ScriptContext): Steps {
  // A yearly curve for the southern hemisphere, taken from the month in `today`. January gives 17
  // + 7 = 24 degrees, April 17 and July 17 - 7 = 10.
  const seasonal = 17 + 7 * Math.cos(((Number(today.slice(5, 7)) - 1) * Math.PI) / 6)
  // The day adds up to 4 degrees to the seasonal value. The sine starts at 0 at 10:00, peaks near
  // 15:00 (index 5) and is almost back to 0 at 19:00, so a January day rises from 24 to about 28.
  const horas = SKY.map(([estado, lluvia_prob], index) => ({
    hora: `${10 + index}:00`,
    temperatura: seasonal + 4 * Math.sin(index / 3),
    estado,
    lluvia_prob,
  }))
  const lluvia_max_prob = Math.max(...horas.map(({ lluvia_prob }) => lluvia_prob))
  yield toolCall(
    'consultar_clima',
    { lugar: 'Quilmes' },
    { card: 'clima', lugar: 'Quilmes', provincia: 'Buenos Aires', horas, lluvia_max_prob },
  )
  yield say(`Se espera lluvia desde las 15: conviene repartir a la mañana. ${INVENTED}`)
}

/**
 * How many pesos each exchange office pays less, and charges more, than the reference rate. The last office has not
 * published its rate of today.
 */
const SPREADS = [
  ['Cambio del Puerto', 14, 22],
  ['Banco del Litoral', 25, 12],
  ['Casa Austral', 20, 18],
  ['Banco de la Ribera', 28, 25],
  ['Cambio Andino', 22, 30],
  ['Banco Pampeano', 30, 20],
  ['Cambio Sur', 35, 5],
] as const

function* answerDollar({ today }: ScriptContext): Steps {
  const rate = dollarRateOn(today)
  // The difference is a percentage of the price at which the office buys. With a reference rate of
  // 1000, the first office buys at 986 and sells at 1022, which gives 36 / 986, about 3.7 %. The
  // index test marks the last office as out of date.
  const filas = SPREADS.map(([nombre, below, above], index) => ({
    nombre,
    tipo: 'oficial',
    compra: rate - below,
    venta: rate + above,
    diferencia_pct: (100 * (above + below)) / (rate - below),
    actualizada: index < SPREADS.length - 1,
  }))
  // The office without a rate of today mustn't win. It adds only 5 when selling and would
  // otherwise be the cheapest; without it, the second office is, with 12.
  const fresh = filas.filter(({ actualizada }) => actualizada)
  // Buying and selling are seen from the customer's side, so the best place to buy has the lowest
  // `venta`. There is no initial value, and `reduce` throws on an empty list: SPREADS needs at
  // least two offices, as the last is left out.
  const bestForBuying = fresh.reduce((best, next) => (next.venta < best.venta ? next : best))
  const bestForSelling = fresh.reduce((best, next) => (next.compra > best.compra ? next : best))
  const best = {
    tipo: 'oficial',
    mejor_compra: { nombre: bestForBuying.nombre, precio: bestForBuying.venta },
    mejor_venta: { nombre: bestForSelling.nombre, precio: bestForSelling.compra },
  }
  yield toolCall(
    'consultar_cotizaciones',
    {},
    { card: 'cotizaciones', por_tipo: [best], filas, desactualizadas: filas.length - fresh.length },
  )
  // The rate is in pesos and formatMoney takes cents.
  yield say(`El dólar de referencia está a **${formatMoney(rate * 100)}**. ${INVENTED}`)
}

const OFFERS = [
  ['Combustibles del Sur', 'Reintegro en gasoil, de lunes a jueves', 15],
  ['Librería Central', 'Descuento en artículos de oficina', 20],
  ['Neumáticos Ruta 2', 'Seis cuotas sin interés', null],
  ['Café de la Estación', 'Descuento en desayunos', 25],
  ['Ferretería El Puente', 'Descuento con débito', 10],
] as const

function* answerPromotions({ today }: ScriptContext): Steps {
  // The offers end 3, 9, 15, 21 and 27 days from today. The rows are thus already in order of
  // expiry, as the reply claims, and need no sorting.
  const filas = OFFERS.map(([comercio, beneficio, porcentaje], index) => ({
    comercio,
    beneficio,
    porcentaje,
    vigente_hasta: addDays(today, 3 + 6 * index),
    url: `https://www.example.com/promociones/${index + 1}`,
  }))
  yield toolCall(
    'buscar_web',
    { consulta: 'promociones de hoy' },
    { card: 'promociones', filas, total: filas.length, fuente: 'comercios de ejemplo' },
  )
  yield say(`Te muestro primero las promociones que vencen antes. ${INVENTED}`)
}

function* answerAgenda({ today }: ScriptContext): Steps {
  // Moves a date that isn't a working day to a nearby one. If the first two reminders land on the
  // same day, 09:00 still comes before 11:30, so the reply about what is next holds.
  const workingDayIn = (days: number) => nearestWorkingDay(addDays(today, days))
  const pendientes = [
    {
      texto: 'Revisar los cheques del día',
      tipo: 'tarea',
      repetir: 'dias_habiles',
      aviso_el: workingDayIn(1),
      hora: '09:00',
    },
    { texto: 'Llamar a Textil Once por su saldo', aviso_el: workingDayIn(2), hora: '11:30' },
    {
      texto: 'Mandar los comprobantes al estudio contable',
      repetir: 'mensual',
      hasta: addDays(today, 180),
      fecha: workingDayIn(9),
    },
  ]
  yield toolCall('ver_recordatorios', {}, { pendientes }, 600)
  yield say('Lo próximo es revisar los cheques. Son recordatorios de ejemplo: la demostración no manda avisos.')
}

/**
 * These rules name no records and no permission: their steps take nothing but today's date from
 * the context.
 */
export default [
  {
    when: /\bclima\b|pronostico del tiempo|va a llover/,
    example: '¿Cómo va a estar el clima hoy?',
    steps: answerWeather,
  },
  {
    when: /(esta|cotiza\w*( del)?|precio del|comprar) (el )?dolar(es)?\b/,
    example: '¿A cuánto está el dólar hoy?',
    steps: answerDollar,
  },
  {
    when: /(descuentos|promociones) (hay|vigentes)/,
    example: '¿Qué descuentos hay hoy en comercios?',
    steps: answerPromotions,
  },
  {
    when: /tengo agendado|mi agenda|mis recordatorios|recordatorios tengo/,
    example: '¿Qué tengo agendado?',
    steps: answerAgenda,
  },
] satisfies Script[]
