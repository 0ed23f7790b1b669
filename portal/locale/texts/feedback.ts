import { defineTexts } from '../translate.ts'

export const feedbackTexts = defineTexts({
  keys: {
    'fb.util': ['Me sirvió', 'Helpful', 'Me ajudou'],
    'fb.no_util': ['No me sirvió', 'Not helpful', 'Não ajudou'],
    'fb.titulo': ['¿Qué pasó?', 'What went wrong?', 'O que aconteceu?'],
    'fb.datos': ['Datos incorrectos', 'Wrong data', 'Dados incorretos'],
    'fb.no_pedido': ['No hizo lo que pedí', "Didn't do what I asked", 'Não fez o que pedi'],
    'fb.confuso': ['Confuso o muy largo', 'Confusing or too long', 'Confuso ou longo demais'],
    'fb.lento': ['Tardó demasiado', 'Took too long', 'Demorou demais'],
    'fb.otro': ['Otra cosa', 'Something else', 'Outra coisa'],
    'fb.detalle': ['Contanos más (opcional)', 'Tell us more (optional)', 'Conte mais (opcional)'],
    'fb.enviar': ['Enviar', 'Send', 'Enviar'],
    'fb.gracias': ['Gracias, lo vamos a revisar', "Thanks, we'll look into it", 'Obrigado, vamos revisar'],
  },
})
