import { useLanguage } from '#locale/language.ts'
import { toolStep } from '../messages.fixture.ts'
import { ProvenanceFooter } from './ProvenanceFooter.tsx'
import { SourcesFooter } from './SourcesFooter.tsx'

const procedencia = {
  tipo: 'registros',
  plataformas: ['Mercado Pago', 'Payway', 'Naranja X'],
  plataformas_total: 5,
  entidad: 'liquidaciones',
  desde: '2026-05-01',
  hasta: '2026-05-31',
  registros: 12_480,
  actualizado: Date.parse('2026-06-16T09:00:00Z'),
  parcial: true,
  muestra: [
    { fecha: '2026-05-31', comercio: 'Quilmes', importe: 1_215_480.5, detalle: 'bruto' },
    { fecha: '2026-05-30', comercio: 'Tienda online', importe: -348, moneda: 'USD', detalle: 'neto' },
    { comercio: 'Cooperativa de Provisión de Servicios Públicos del Litoral Limitada' },
  ],
}

const resultados = ['www.example.com', 'example.org', 'example.net', 'normas.example.com'].map((site, index) => ({
  url: `https://${site}/`,
  titulo: index === 2 ? '' : 'Calendario de vencimientos de junio',
  fragmento: 'Las declaraciones juradas vencen según la terminación del número de cada contribuyente. '.repeat(
    index * 2,
  ),
}))

const parts = [
  toolStep('consultar_registros', { procedencia }),
  toolStep('consultar_objeto', { procedencia: { tipo: 'tabla', plataformas: ['Clientes'], registros: 0 } }),
  toolStep('buscar_web', { resultados }),
]

export function UnderAnAnswer() {
  const l = useLanguage()
  return (
    <div className="flex flex-col gap-3.5 rounded-card bg-sheet p-4">
      <ProvenanceFooter parts={parts} l={l} />
      <SourcesFooter parts={parts} l={l} />
    </div>
  )
}
