import type { GuideArea } from '../guideAreas.ts'

export default {
  index: 55,
  id: 'conexiones',
  titulo: 'Conexiones',
  resumen: 'Los bancos, las procesadoras y los sistemas de los que llegan tus datos.',
  icono: 'link',
  items: [
    ['Nueva conexión', 'Elegís la entidad y cargás el acceso en un formulario seguro.', 'Quiero sumar una conexión'],
    ['Datos al día', 'Los traigo ahora, sin esperar al horario.', 'Actualizá los datos de Galicia.'],
    ['Servidor de archivos', 'Leo lo que otros dejan en una carpeta.', 'Quiero conectar un servidor de archivos'],
    ['Conexión a pedido', 'Si todavía no existe, abro un pedido.', 'Quiero recibir las liquidaciones por SFTP'],
    [
      'Entrada de mensajes',
      'Una dirección a la que otro sistema puede escribirme.',
      'Necesito una entrada de mensajes para otro sistema',
    ],
  ],
} satisfies GuideArea
