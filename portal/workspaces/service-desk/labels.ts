export const TICKET_STATE_LABELS = {
  abierto: 'Abierto',
  en_curso: 'En curso',
  esperando_cliente: 'Esperando cliente',
  resuelto: 'Resuelto',
  cerrado: 'Cerrado',
}

export const TICKET_PRIORITY_LABELS = { critica: 'Crítica', alta: 'Alta', media: 'Media', baja: 'Baja' }

/** The priorities to choose from. The hours are only text: the server decides the actual time limit. */
export const TICKET_PRIORITY_OPTIONS = {
  critica: 'Crítica (4 h)',
  alta: 'Alta (12 h)',
  media: 'Media (24 h)',
  baja: 'Baja (72 h)',
}

export const TICKET_CHANNELS = {
  whatsapp: 'WhatsApp',
  correo: 'Correo',
  portal: 'Portal',
  telefono: 'Teléfono',
  web: 'Web',
}

export const TICKET_KINDS = {
  soporte: 'Soporte',
  reclamo: 'Reclamo',
  instalacion: 'Instalación',
  facturacion: 'Facturación',
  baja: 'Pedido de baja',
}
