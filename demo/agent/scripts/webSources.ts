import { type Script, say, toolCall } from '../script.ts'

/** Search results whose URLs are on domains that are reserved for examples. */
const resultados = [
  {
    url: 'https://www.example.com/vencimientos',
    titulo: 'Calendario de vencimientos (página de ejemplo)',
    fragmento: 'Acá aparece el pasaje de la página que el asistente usó para responder.',
  },
  { url: 'https://example.org/tasas', titulo: 'Tasas y comisiones (página de ejemplo)' },
]

export default [
  {
    when: /\bfuentes\b|en (internet|la web)/,
    example: 'Mostrame cómo citás tus fuentes',
    steps: [
      toolCall('buscar_web', { consulta: 'páginas de ejemplo' }, { resultados }, 1400),
      say(
        'Cuando leo páginas de la web, las dejo en **Fuentes**, debajo de la respuesta, para que puedas comprobarlas. La demostración no busca en internet, así que estas dos son de ejemplo.',
        'Cuando las cifras son de tu empresa, en ese lugar aparece **De dónde salió**.',
      ),
    ],
  },
] satisfies Script[]
