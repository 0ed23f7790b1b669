/*
 * Describes the guide's area for the banks, cards and other systems that supply the data.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * The request to update Galicia also appears in the banks area, so a change of its wording
 * concerns both. There is no `words` pattern and no screen to open from here.
 */
export default {
  index: 55,
  id: 'conexiones',
  titulo: 'Conexiones',
  resumen: 'Los bancos, las tarjetas y los sistemas de donde vienen tus datos.',
  icono: 'link',
  items: [
    [
      'Nueva conexión',
      'Elegís el banco o la tarjeta y cargás tus claves en un formulario seguro.',
      'Quiero sumar una conexión',
    ],
    ['Datos al día', 'Los traigo ahora, sin esperar la próxima actualización.', 'Actualizá los datos de Galicia.'],
    [
      'Servidor de archivos',
      'Leo los archivos que te dejan en una carpeta.',
      'Quiero conectar un servidor de archivos',
    ],
    ['Conexión a pedido', 'Si todavía no existe, abro un pedido.', 'Quiero recibir las liquidaciones por SFTP'],
    [
      'Entrada de mensajes',
      'Para que otro sistema me mande mensajes.',
      'Necesito una entrada de mensajes para otro sistema',
    ],
  ],
} satisfies GuideArea
