import { defineTexts } from '../translate.ts'

export const canvasTexts = defineTexts({
  keys: {
    'canvas.abrir': ['Abrir', 'Open', 'Abrir'],
    'canvas.fijar': ['Dejar en el menú', 'Keep in the menu', 'Deixar no menu'],
    'canvas.fijado': ['Quedó en el menú', 'Saved to the menu', 'Ficou no menu'],
    'canvas.cargando': ['Preparando el canvas…', 'Preparing the canvas…', 'Preparando o canvas…'],
    'canvas.ya_no_esta': ['Este canvas ya no está disponible.', 'This canvas is no longer available.', 'Este canvas não está mais disponível.'],
  },
})
