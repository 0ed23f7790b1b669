// The deductions of processors and the charges of banks, by the codes that the records use.

export type DeductionCategory = 'comisiones' | 'iva' | 'retenciones' | 'percepciones' | 'otros'

export const DEDUCTIONS = {
  arancel: { name: 'Arancel', category: 'comisiones' },
  costo_financiero: { name: 'Costo financiero', category: 'comisiones' },
  cargo_campana: { name: 'Aporte a campaña bancaria', category: 'comisiones' },
  iva_arancel: { name: 'IVA sobre arancel', category: 'iva' },
  iva_costo_financiero: { name: 'IVA sobre costo financiero', category: 'iva' },
  percepcion_iva: { name: 'Percepción de IVA', category: 'percepciones' },
  retencion_iibb: { name: 'Retención de Ingresos Brutos', category: 'retenciones' },
  retencion_ganancias: { name: 'Retención de Ganancias', category: 'retenciones' },
} as const satisfies Record<string, { name: string; category: DeductionCategory }>

export type DeductionCode = keyof typeof DEDUCTIONS

export const CHARGES = {
  debitos_creditos: { name: 'Impuesto a los débitos y créditos', group: 'impuesto' },
  sircreb: { name: 'Ingresos Brutos SIRCREB', group: 'impuesto' },
  mantenimiento: { name: 'Comisión por mantenimiento de cuenta', group: 'comision' },
  iva_comisiones: { name: 'IVA sobre comisiones', group: 'iva' },
} as const

export type ChargeCode = keyof typeof CHARGES

export const VAT_BP = 2100

export const applyRate = (cents: number, rateBp: number) => Math.round((cents * rateBp) / 10_000)

/** Returns the VAT that a final price includes. */
export const calculateIncludedVat = (cents: number) => Math.round((cents * VAT_BP) / (10_000 + VAT_BP))
