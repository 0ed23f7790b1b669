import { defineTexts } from '../translate.ts'

export const fieldTexts = defineTexts({
  keys: {
    'date.pick': ['Elegir fecha', 'Choose date', 'Escolher data'],
  },
  own: {
    'date.invalid': ['Ingresá una fecha válida en formato dd/mm/aaaa.', 'Enter a valid date (dd/mm/yyyy).', 'Informe uma data válida (dd/mm/aaaa).'],
    'date.previous_month': ['Mes anterior', 'Previous month', 'Mês anterior'],
    'date.next_month': ['Mes siguiente', 'Next month', 'Próximo mês'],
    'date.previous_year': ['Año anterior', 'Previous year', 'Ano anterior'],
    'date.next_year': ['Año siguiente', 'Next year', 'Próximo ano'],
    'date.today': ['Hoy', 'Today', 'Hoje'],
    'date.clear': ['Limpiar', 'Clear', 'Limpar'],
    'amount.above_zero': ['El importe tiene que ser mayor que cero.', 'The amount must be greater than zero.', 'O valor deve ser maior que zero.'],
    'amount.not_zero': ['El importe no puede ser cero.', 'The amount cannot be zero.', 'O valor não pode ser zero.'],
    'amount.not_negative': ['El importe no puede ser negativo.', 'The amount cannot be negative.', 'O valor não pode ser negativo.'],
    'amount.again': ['Volvé a escribir el importe.', 'Type the amount again.', 'Digite o valor novamente.'],
    'number.whole': ['Escribí un número entero, sin puntos ni comas.', 'Enter a whole number, without points or commas.', 'Digite um número inteiro, sem pontos nem vírgulas.'],
    'number.decimals': [
      'Escribí un número con hasta {n} {n|decimal|decimales}, sin puntos ni comas para los miles.',
      'Enter a number with at most {n} {n|decimal|decimals}, without separating the thousands.',
      'Digite um número com no máximo {n} {n|casa decimal|casas decimais}, sem separar os milhares.',
    ],
    'number.too_low': ['El mínimo es {min}.', 'The minimum is {min}.', 'O mínimo é {min}.'],
    'number.too_high': ['El máximo es {max}.', 'The maximum is {max}.', 'O máximo é {max}.'],
    'number.again': ['Volvé a escribir el número.', 'Type the number again.', 'Digite o número novamente.'],
    'secret.stored': ['Guardada', 'Saved', 'Salva'],
    'secret.kept': ['Dejá el campo vacío para no cambiarla.', 'Leave the field empty to keep it.', 'Deixe o campo vazio para mantê-la.'],
  },
})
