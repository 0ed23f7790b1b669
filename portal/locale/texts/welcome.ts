import { defineTexts } from '../translate.ts'

export const welcomeTexts = defineTexts({
  own: {
    'tour.titulo': ['Te damos la bienvenida a BRIVOK', 'Welcome to BRIVOK', 'Boas-vindas ao BRIVOK'],
    'tour.cerrar': ['Cerrar bienvenida', 'Close welcome', 'Fechar boas-vindas'],
    'tour.avance': ['Conocé BRIVOK · {n}/{total}', 'Discover BRIVOK · {n}/{total}', 'Conheça o BRIVOK · {n}/{total}'],
    'tour.ejemplo': ['Podés pedirnos', 'Try asking', 'Você pode nos pedir'],
    'tour.pasos': ['Pasos de bienvenida', 'Welcome steps', 'Passos de boas-vindas'],
    'tour.paso': ['Paso {n}', 'Step {n}', 'Passo {n}'],
    'tour.omitir': ['Omitir', 'Skip', 'Pular'],
    'tour.siguiente': ['Siguiente', 'Next', 'Próximo'],
    'tour.empezar': ['Empezar', 'Start using BRIVOK', 'Começar'],
  },
})
