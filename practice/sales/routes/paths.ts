export const erp = '/mobile/ERP/Wendo.asmx/'
export const search = '/mobile/Common/Search.asmx/'
