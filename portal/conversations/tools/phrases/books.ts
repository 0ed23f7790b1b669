/*
 * Holds the sentences about accounting books, taxes, cash and companies, by tool name and by
 * state, finished or running. Rows with fixed texts need no arguments. Rows with a function read
 * the arguments of the call, so that the sentence matches what was asked for, such as closing or
 * reopening a month. `renderPhrase` calls these functions, picks one language and removes the
 * spaces that a missing argument leaves behind.
 */
import { quoteArg, type ToolPhrases, type Translations } from '../phrase.ts'

/**
 * The key type is `unknown` so that an unchecked argument can be looked up as it is: a missing
 * value or one of another type just finds no entry.
 */
const REPORTS = new Map<unknown, Translations>([
  ['mayor', ['mayor', 'ledger', 'razão']],
  ['sumas_saldos', ['sumas y saldos', 'trial balance', 'balancete']],
  ['plan', ['plan de cuentas', 'chart of accounts', 'plano de contas']],
  ['diario', ['libro diario', 'journal', 'livro diário']],
])

/** Sentences for the tools that handle the accounting books, taxes, cash and the companies of the user. */
export const BOOKS_PHRASES: ToolPhrases = {
  ver_libros: {
    done: ({ informe }) => {
      // `map` runs over the three translations of one report, not over several reports. The space
      // and the parentheses are part of the added text, so nothing is left over without a report.
      // `diario` gives ` (libro diario)`, ` (journal)` and ` (livro diário)`; an unknown or
      // missing `informe` gives three empty texts, and the sentence ends after "the accounting
      // books".
      const [es, en, pt] = REPORTS.get(informe)?.map((name) => ` (${name})`) ?? ['', '', '']
      return [
        `Revisamos los libros contables${es}`,
        `We reviewed the accounting books${en}`,
        `Revisamos os livros contábeis${pt}`,
      ]
    },
    running: ['Revisando los libros contables', 'Reviewing the accounting books', 'Revisando os livros contábeis'],
  },
  ver_mapa_empresa: {
    done: [
      'Revisamos qué datos tiene la empresa',
      'We checked what data the company has',
      'Conferi quais dados a empresa tem',
    ],
    running: [
      'Revisando qué datos tiene la empresa',
      'Checking what data the company has',
      'Conferindo quais dados a empresa tem',
    ],
  },
  adoptar_plan_plantilla: {
    done: [
      'Armé el plan de cuentas desde una plantilla',
      'We built the chart of accounts from a template',
      'Montei o plano de contas a partir de um modelo',
    ],
    running: ['Armando el plan de cuentas', 'Building the chart of accounts', 'Montando o plano de contas'],
  },
  guardar_cuenta: {
    done: ['Guardé la cuenta contable', 'We saved the ledger account', 'Salvei a conta contábil'],
    running: ['Guardando la cuenta contable', 'Saving the ledger account', 'Salvando a conta contábil'],
  },
  crear_ejercicio: {
    done: ['Creé el ejercicio contable', 'We created the fiscal year', 'Criei o exercício contábil'],
    running: ['Creando el ejercicio contable', 'Creating the fiscal year', 'Criando o exercício contábil'],
  },
  preparar_asiento: {
    done: ['Preparé el asiento', 'We prepared the journal entry', 'Preparei o lançamento'],
    running: ['Preparando el asiento', 'Preparing the journal entry', 'Preparando o lançamento'],
  },
  anular_asiento: {
    done: ['Anulé el asiento', 'We voided the journal entry', 'Anulei o lançamento'],
    running: ['Anulando el asiento', 'Voiding the journal entry', 'Anulando o lançamento'],
  },
  cerrar_periodo: {
    // Only the exact value `reabrir` means reopening. A missing or different `accion` is worded as
    // closing.
    done: ({ accion }) =>
      accion === 'reabrir'
        ? ['Reabrimos un mes contable', 'We reopened an accounting month', 'Reabrimos um mês contábil']
        : ['Cerramos un mes contable', 'We closed an accounting month', 'Fechamos um mês contábil'],
    // Uses the same test as `done`. The two have to stay in step, or a call could be announced as
    // a reopening and then reported as a closing.
    running: ({ accion }) =>
      accion === 'reabrir'
        ? ['Reabriendo un mes contable', 'Reopening an accounting month', 'Reabrindo um mês contábil']
        : ['Cerrando un mes contable', 'Closing an accounting month', 'Fechando um mês contábil'],
  },
  sociedades: {
    done: ({ accion, nombre }) => {
      // A call without `accion` is worded like `ver`, as a look at the companies that changed
      // nothing.
      if (!accion || accion === 'ver') {
        return ['Revisé las sociedades', 'We reviewed your companies', 'Revisei as empresas']
      }
      // Without `nombre`, `quoteArg` returns an empty text. The English sentence then has two
      // spaces before "company" and the other two end in a space; `renderPhrase` tidies both,
      // which gives "We created the company".
      if (accion === 'crear') {
        return [
          `Creé la sociedad ${quoteArg(nombre)}`,
          `We created the ${quoteArg(nombre)} company`,
          `Criei a empresa ${quoteArg(nombre)}`,
        ]
      }
      // Stays general on purpose of wording: neither the account nor the company is read from the
      // arguments.
      if (accion === 'asignar') {
        return [
          'Asigné la cuenta a su sociedad',
          'We assigned the account to its company',
          'Atribuí a conta à sua empresa',
        ]
      }
      // Any other `accion` ends here, so a new action gets this general sentence until it has a
      // branch of its own.
      return ['Actualicé las sociedades', 'We updated your companies', 'Atualizei as empresas']
    },
    running: ['Revisando las sociedades', 'Reviewing your companies', 'Revisando as empresas'],
  },
  consultar_caja: {
    done: [
      'Consulté los saldos y el flujo de caja',
      'We checked balances and cash flow',
      'Consultei os saldos e o fluxo de caixa',
    ],
    running: [
      'Consultando los saldos y el flujo de caja',
      'Checking balances and cash flow',
      'Consultando os saldos e o fluxo de caixa',
    ],
  },
  consultar_impuestos: {
    done: ['Consulté los impuestos', 'We checked the taxes', 'Consultei os impostos'],
    running: ['Consultando los impuestos', 'Checking the taxes', 'Consultando os impostos'],
  },
  controlar_retenciones: {
    done: ['Controlé las retenciones', 'We verified the withholdings', 'Conferi as retenções'],
    running: ['Controlando las retenciones', 'Verifying the withholdings', 'Conferindo as retenções'],
  },
  importar_impuestos: {
    // The quoted `origen` takes the place of the general words. With `ventas.csv` the English text
    // is "We loaded the data from “ventas.csv”", and without it "We loaded the data from the tax
    // records". The fallback differs by language because `origen` itself is shown untranslated.
    done: ({ origen }) => [
      `Cargué los datos de ${quoteArg(origen, 'impuestos')}`,
      `We loaded the data from ${quoteArg(origen, 'the tax records')}`,
      `Carreguei os dados de ${quoteArg(origen, 'impostos')}`,
    ],
    running: ['Cargando los datos de impuestos', 'Loading the tax data', 'Carregando os dados de impostos'],
  },
  pedir_normativa: {
    done: ['Pedí la normativa vigente', 'We requested the current regulations', 'Pedi as normas vigentes'],
    running: ['Pidiendo la normativa vigente', 'Requesting the current regulations', 'Pedindo as normas vigentes'],
  },
  guardar_normativa: {
    done: ['Guardé la normativa', 'We saved the regulations', 'Salvei as normas'],
    running: ['Guardando la normativa', 'Saving the regulations', 'Salvando as normas'],
  },
  consultar_cotizaciones: {
    done: ['Consulté las cotizaciones', 'We checked the exchange rates', 'Consultei as cotações'],
    running: ['Consultando las cotizaciones', 'Checking the exchange rates', 'Consultando as cotações'],
  },
  ver_cotizaciones: {
    done: ['Revisé las cotizaciones', 'We reviewed the exchange rates', 'Conferi as cotações'],
    running: ['Revisando las cotizaciones', 'Reviewing the exchange rates', 'Conferindo as cotações'],
  },
}
