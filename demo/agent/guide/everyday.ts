/*
 * Describes the guide's area for everyday help such as exchange rates, reminders, time and
 * weather.
 */
import type { GuideArea } from '../guideAreas.ts'

/**
 * The request for a cover image is also a question in the sample conversation `material`. Like the
 * cards area, this one has no pattern and no route.
 */
export default {
  index: 60,
  id: 'dia-a-dia',
  titulo: 'Día a día',
  resumen: 'El dólar, la hora, el clima y lo que no querés olvidar.',
  icono: 'globe',
  items: [
    ['Dólar', 'Dónde conviene comprar y vender.', '¿A cuánto está el dólar hoy?'],
    ['Agenda', 'Tus próximos recordatorios y tareas.', '¿Qué tengo agendado?'],
    ['Hora en el mundo', 'Antes de llamar a otro país.', '¿Qué hora es en Madrid?'],
    ['Clima', 'El pronóstico por hora, para el reparto.', '¿Cómo va a estar el clima hoy?'],
    ['Promociones', 'Descuentos vigentes en comercios.', '¿Qué descuentos hay hoy en comercios?'],
    ['Imágenes', 'Para una portada o un aviso.', 'Generá una imagen para la portada.'],
    ['Fuentes', 'Te digo de qué páginas saqué cada dato.', 'Mostrame cómo citás tus fuentes'],
  ],
} satisfies GuideArea
