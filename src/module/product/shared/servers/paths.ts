/**
 * Base paths of two web services; the slash precedes a method's name.
 */
export const erp = '/ERP/Wendo.asmx/'
export const catalogue = '/Common/Search.asmx/'
