import type { InferenceStats, SlowRoute } from '#core/api/systemRecords.ts'
import { sumOf } from '../../company/sums.ts'
import type { Demo } from '../../demo.ts'

const DAYS_WITHOUT_PROBLEMS = 7

/** Name, calls per day and milliseconds per call. */
const TOOLS = [
  ['consultar_datos', 184, 420],
  ['ver_tablero', 96, 85],
  ['leer_conocimiento', 71, 40],
  ['crear_widget', 48, 610],
  ['leer_espacio', 39, 130],
  ['buscar_web', 27, 1850],
  ['leer_pagina', 22, 3400],
  ['revisar_grafico', 17, 940],
  ['plan', 12, null],
  ['conciliar_liquidaciones_de_tarjetas_con_extractos_bancarios', 6, 12_800],
  ['buscar_conversaciones', 4, 260],
  ['hora_actual', 2, 3],
] as const

/** The tools that often fail, with the share of their calls that fails for each reason. */
const FAILURES: Record<string, Record<string, number>> = {
  leer_pagina: { 'La página no respondió a tiempo': 0.19, 'El sitio rechazó el pedido': 0.08 },
  revisar_grafico: { 'El gráfico no tiene datos en el período': 0.22 },
}

const SLOW_ROUTES: SlowRoute[] = [
  { ruta: 'POST /api/documents', llamadas: 312, p50_ms: 1840, p95_ms: 7920, max_ms: 21_400, errores_5xx: 4 },
  { ruta: 'GET /api/widgets/:id/data', llamadas: 18_450, p50_ms: 96, p95_ms: 1310, max_ms: 5200, errores_5xx: 0 },
  { ruta: 'GET /api/board', llamadas: 6120, p50_ms: 41, p95_ms: 380, max_ms: 2470, errores_5xx: 0 },
]

/** Returns made-up usage data that grows with the period. */
export function inventUsage(demo: Demo, days: number): InferenceStats {
  const hasProblems = days > DAYS_WITHOUT_PROBLEMS
  const companies = demo.organizations.length
  const inPeriod = (daily: number) => Math.round(daily * days)

  const reasonsOf = (tool: string, calls: number) =>
    Object.entries((hasProblems && FAILURES[tool]) || {}).map(([motivo, share]) => ({
      motivo,
      veces: Math.round(calls * share),
    }))
  const herramientas = TOOLS.map(([nombre, daily, ms_medio]) => ({
    nombre,
    llamadas: inPeriod(daily),
    empresas: Math.min(companies, Math.ceil(daily / 10)),
    max_en_una_conversacion: Math.ceil(Math.sqrt(daily) + Math.log(days)),
    fallas: sumOf(reasonsOf(nombre, inPeriod(daily)), ({ veces }) => veces),
    ms_medio,
  }))
  const failing = herramientas.filter(({ fallas }) => fallas > 0)
  const longBlock = { en: demo.timestamp(-95 * 60_000), ms: 2340, herramientas: ['consultar_datos'] }

  const actor = (name: string, model: string, daily: number, cache_pct: number, ms: number, price: number | null) => ({
    actor: name,
    model,
    llamadas: inPeriod(daily),
    cache_pct,
    salida: inPeriod(daily * 380),
    ms_medio: ms,
    usd: price && inPeriod(daily * price * 100) / 100,
  })

  return {
    total_llamadas: sumOf(herramientas, ({ llamadas }) => llamadas),
    empresas_con_uso: companies,
    visibles: 14,
    herramientas,
    con_fallas: failing.map(({ nombre, fallas, llamadas }) => ({
      nombre,
      llamadas,
      fallas_pct: Math.round((100 * fallas) / llamadas),
    })),
    motivos_de_falla: Object.fromEntries(failing.map(({ nombre, llamadas }) => [nombre, reasonsOf(nombre, llamadas)])),
    bloqueo_del_hilo: {
      atraso_p50_ms: 2,
      atraso_p99_ms: 38,
      atraso_max_ms: hasProblems ? longBlock.ms : 112,
      calculo_aparte: { ocupados: 1, hilos: 4, enEspera: 0, vencidos: hasProblems ? 2 : 0 },
      episodios_recientes: hasProblems ? [longBlock] : [],
    },
    rutas_lentas: hasProblems ? SLOW_ROUTES : [],
    sin_uso: ['estado_sistema', 'listar_espacio'],
    costo_por_actor: [
      actor('asistente', 'modelo-grande', 610, 78, 4200, 0.0163),
      actor('tareas', 'modelo-grande', 95, 64, 6900, 0.0241),
      actor('títulos', 'modelo-chico', 58, 0, 480, null),
    ],
    modelos: [
      { modelo: 'modelo-grande', es_respaldo: false, resultado: 'ok', intentos: inPeriod(705), ms_medio: 4560 },
      { modelo: 'modelo-grande', es_respaldo: false, resultado: 'saturado', intentos: inPeriod(3), ms_medio: null },
      { modelo: 'modelo-chico', es_respaldo: true, resultado: 'ok', intentos: inPeriod(3), ms_medio: 2100 },
    ],
    costo_por_tipo: [
      { tipo: 'consulta', turnos: inPeriod(142), rondas_medias: 2.8, ms_medio: 11_600, razonamiento_medio: 310 },
      { tipo: 'tablero', turnos: inPeriod(31), rondas_medias: 5.4, ms_medio: 27_300, razonamiento_medio: 920 },
      { tipo: 'conciliación', turnos: inPeriod(6), rondas_medias: 7.5, ms_medio: 64_800, razonamiento_medio: 1740 },
    ],
  }
}
