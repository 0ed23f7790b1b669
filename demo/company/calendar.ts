// Argentina's working days, and the exchange rate of the dollar on each of them.
import { addDays, daysBetween } from '#locale/calendar.ts'

const FIXED_HOLIDAYS: Record<string, string> = {
  '01-01': 'Año Nuevo',
  '03-24': 'Día de la Memoria',
  '04-02': 'Día de los Caídos en Malvinas',
  '05-01': 'Día del Trabajador',
  '05-25': 'Revolución de Mayo',
  '06-17': 'Paso a la Inmortalidad de Güemes',
  '06-20': 'Día de la Bandera',
  '07-09': 'Día de la Independencia',
  '08-17': 'Paso a la Inmortalidad de San Martín',
  '10-12': 'Día de la Diversidad Cultural',
  '11-20': 'Día de la Soberanía Nacional',
  '12-08': 'Inmaculada Concepción',
  '12-25': 'Navidad',
}

/**
 * Returns the holiday's name. Only holidays with a fixed date are known, not those that move with Easter or by decree.
 */
export const holidayName = (day: string): string | undefined => FIXED_HOLIDAYS[day.slice(5)]

export const isWorkingDay = (day: string) => new Date(day).getUTCDay() % 6 !== 0 && !holidayName(day)

/** Returns the day itself if it is a working day, otherwise the next one (or with `step` -1 the previous one). */
export const nearestWorkingDay = (day: string, step: 1 | -1 = 1): string =>
  isWorkingDay(day) ? day : nearestWorkingDay(addDays(day, step), step)

/** Returns the pesos per dollar, rounded to half a peso. Weekends and holidays have the last working day's rate. */
export function dollarRateOn(day: string): number {
  const days = daysBetween('2026-06-15', nearestWorkingDay(day, -1))
  return Math.round(2 * (1450 * 1.013 ** (days / 30) + 9 * Math.sin(days / 5))) / 2
}

/** Returns the difference between the calendar months: 1 for 31 January to 1 February. */
export function monthsBetween(from: string, to: string): number {
  const monthNumber = (day: string) => 12 * Number(day.slice(0, 4)) + Number(day.slice(5, 7))
  return monthNumber(to) - monthNumber(from)
}
