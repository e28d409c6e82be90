/*
 * Flattens packages into the records that are sent to have their papers made: packages of two
 * lines and one line give three records. The terms are the same in each record, while products and
 * quantities come from the line.
 */
import type { DividedPackage, ProductDividedPackage } from '@/module/whs/data/picking/operations/packages'

/** Who prints, and whether whole cartons are divided. */
export type PaperTerms = Pick<ProductDividedPackage, 'UserName' | 'Fullname' | 'StoreID' | 'IsDivideRound'>

/** One record for each order line of each package. */
export function paperRecords(packages: DividedPackage[], terms: PaperTerms): ProductDividedPackage[] {
  // `IsPrintNew` belongs to the package, so all its lines carry the same value.
  return packages.flatMap(({ lstProduct, IsPrintNew }) =>
    lstProduct.map((line) => {
      // Only the first exchange unit of a line is read, so a line without one would throw here.
      const unit = line.ListExchangeUnitBO[0]!
      return {
        VoucherConcern: line.VOUCHERCONCERN,
        ProductID: unit.PRODUCTID,
        PackageNumber: unit.LOTID,
        QuantityUnitID: line.QuantityUnitID,
        Quantity: unit.QUANTITY,
        DividedQuantity: unit.DIVIDEDQUANTITY,
        ExchangeQuantityUnitID: unit.EXCHANGEQUANTITYUNITID,
        ExchangeQuantity: unit.EXCHANGEQUANTITY,
        ExchangeQuantityUnit: unit.EXCHANGEQUANTITYUNITNAME,
        RootProductID: unit.ROOTPRODUCTID,
        UserName: terms.UserName,
        StoreID: terms.StoreID,
        IsDivideRound: terms.IsDivideRound,
        listStoreID: terms.StoreID,
        ProductName: unit.PRODUCTNAME,
        LocationSymbol: line.LOCATIONSYMBOL,
        Fullname: terms.Fullname,
        Quantityunit: line.QuantityUnit,
        IsPrintNew,
      }
    }),
  )
}
