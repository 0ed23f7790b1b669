/*
 * Provides sample data for the tests of the bank exports and of the portfolio screen. The bank
 * records hold amounts in whole units, such as 1500.2, while the portfolio records hold them in
 * cents, so 10_000 there means 100. Each portfolio group is built once and appears both in the
 * list of groups and under its account, so the two always agree.
 */
import type { InvestmentPosition, InvestmentsWorkspaceData } from '#core/api/investmentRecords.ts'
import type { PortfolioData, PortfolioEntry, PortfolioGroup } from '#core/api/portfolioRecords.ts'

const AT_GALICIA = { platform: 'Galicia', banco_nombre: 'Galicia', moneda: 'ARS', vigente: true }

/**
 * The semicolon in the name is deliberate input for the CSV test, since it is also the separator
 * of the file.
 */
export const FUND: InvestmentPosition = {
  ...AT_GALICIA,
  ext_id: 'f-1',
  fondo: 'Renta; corto plazo',
  clase: 'Clase B',
  cuenta: '418',
  cuotapartes: 1000.123456,
  valor_cuotaparte: 1.5,
  valor: 1500.2,
  rendimiento: -0.5,
  pct_cartera: 60.01,
}
/**
 * Has no class, account, units, unit price or return, so it exercises the empty cells of the CSV
 * and the lines that the clipboard text leaves out.
 */
export const DEPOSIT: InvestmentPosition = {
  ...AT_GALICIA,
  ext_id: 'p-1',
  fondo: 'Plazo fijo',
  valor: 1000,
  tna: 35.5,
  constitucion: '2026-06-01',
  vencimiento: '2026-07-01',
}

/**
 * The totals follow from the two positions: 1500.2 + 1000 = 2500.2.
 */
export const AT_THE_BANKS: InvestmentsWorkspaceData = {
  moneda_activa: 'ARS',
  monedas: [
    { moneda: 'ARS', cartera_vigente: 2500.2, vigentes_n: 2, vencidos_n: 3, bancos_n: 1, variacion_importe: 0 },
    { moneda: 'USD', cartera_vigente: 70, vigentes_n: 1 },
  ],
  posiciones: [FUND, DEPOSIT],
  por_banco: [{ clave: 'Galicia', nombre: 'Galicia', vigentes_n: 2, vencidos_n: 3, vigente: 2500.2 }],
  evolucion: [
    { fecha: '2026-06-17', total: 2500.2 },
    { fecha: '2026-06-18', total: 2500.2 },
  ],
  historial: [{ fecha: '2026-06-18', ...FUND }],
}

/** Returns a group with `length` holdings of 100 each. */
function samplePortfolioGroup(moneda: string, cuenta: string, length: number): PortfolioGroup {
  // In cents, like the amounts below: 20 holdings of 10_000 make 200_000, which is 2,000 in the
  // currency. Each of them then has a `peso` of 100 / 20 = 5 percent.
  const invertido = length * 10_000
  const unknown = { inicio: null, final: null, ingresos: null, gastos: null }
  return {
    moneda,
    fecha: null,
    invertido,
    efectivo: null,
    evolucion: [],
    rendimiento: { ...unknown, aportes: 12_300, retiros: 4_500, resultado: -500, motivo: null },
    posiciones: Array.from({ length }, (_, index) => ({
      id: `${moneda}-${index}`,
      nombre: `Bono ${moneda} ${index + 1}`,
      clase: null,
      cuenta,
      moneda,
      cantidad: 1,
      precio: null,
      valor: 10_000,
      costo: 12_000,
      resultado: -2000,
      peso: 100 / length,
      fecha: '2026-06-18',
      origen: 'Resumen',
    })),
  }
}

/**
 * The account name serves as the `id`, so the ids are unique only while each account has one
 * deposit.
 */
const sampleDeposit = (cuenta: string, moneda: string): PortfolioEntry => ({
  id: cuenta,
  fecha: '2026-06-01',
  nombre: `Aporte a ${cuenta}`,
  cuenta,
  tipo: 'Aporte',
  importe: 5000,
  moneda,
  estado: 'Liquidado',
})

/**
 * Twenty holdings in pesos are more than the twelve bars that the test of the preview expects, so
 * that test can see the limit.
 */
const [PESOS, EUROS] = [samplePortfolioGroup('ARS', 'Principal', 20), samplePortfolioGroup('EUR', 'Exterior', 1)]

export const PORTFOLIO: PortfolioData = {
  grupos: [PESOS, EUROS],
  por_cuenta: { Principal: [PESOS], Exterior: [EUROS] },
  eventos: [],
  movimientos: [sampleDeposit('Principal', 'ARS'), sampleDeposit('Exterior', 'EUR')],
  avisos: ['Faltan los precios de hoy.'],
}
