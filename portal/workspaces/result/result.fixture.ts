/*
 * Builds a complete profitability response from one number, so that a test can choose a profit or
 * a loss and still get totals that agree with each other.
 */
import type { ProfitabilityWorkspaceData } from '#core/api/profitabilityRecords.ts'

/** Returns the data of a month of May with a revenue of 1,000 and the operating result `result`. */
export function sampleResultData(result: number, moneda = 'ARS'): ProfitabilityWorkspaceData {
  // Revenue is fixed at 1,000, so dividing by 10 gives the share in percent: 250 becomes 25.
  const line = (id: string, grupo: string, label: string, actual: number) => ({
    id,
    grupo,
    label,
    actual,
    anterior: 0,
    variacion_pct: null,
    pct_ingresos: actual / 10,
  })
  // With a result of 200, the fees add up to 60 and spending is 740, and 1,000 - 60 - 740 is 200
  // again. The costs line holds both deductions as -800, and the margin is 20.
  return {
    moneda,
    periodo: { desde: '2026-05-01', hasta: '2026-05-31', anterior_desde: '2026-04-01', anterior_hasta: '2026-04-30' },
    resumen: {
      ingresos_brutos: 1000,
      variacion_ingresos_pct: 0,
      margen_bruto_cobro_pct: 94,
      comisiones_cobro: 30,
      impuestos_cobro: 20,
      impuestos_banco: 10,
      compras_gastos: 940 - result,
      resultado_operativo: result,
      margen_operativo_pct: result / 10,
      variacion_resultado_pct: null,
    },
    fuentes: { liquidaciones: 0, facturas_emitidas: 2, ordenes_compra: 1, facturas_gastos: 3 },
    cascada: [
      line('revenue', 'subtotal', 'Ingresos brutos', 1000),
      line('costs', 'costo', 'Compras, gastos y "otros"', result - 1000),
      line('result', 'resultado', 'Resultado operativo', result),
    ],
    por_canal: [],
    por_sucursal: [],
    evolucion: [{ mes: 'may 2026', ingresos: 1000, resultado: result }],
  }
}
