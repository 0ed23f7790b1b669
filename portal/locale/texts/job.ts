import { defineTexts } from '../translate.ts'

export const jobTexts = defineTexts({
  keys: {
    'job.cola': ['En cola', 'Queued', 'Na fila'],
    'job.curso': ['En curso', 'Running', 'Em andamento'],
    'job.hecha': ['Completado', 'Done', 'Concluído'],
    'job.fallo': ['Falló', 'Failed', 'Falhou'],
    'job.cancelada': ['Cancelado', 'Cancelled', 'Cancelado'],
  },
})
