const texts = `attachFile confirmedDate confirmedUser createdDate createdUser deletedDate deletedUser description fileName
  fromDate giftInventoryStatusName giftProductID giftProductName note productID productName reviewedDate reviewedNote
  reviewedUser stoppedReason storeGroupManagerList storeName subgroupIDList toDate updatedDate updatedUser`
const numbers = `correctPercent createdBy giftInventoryStatusID giftProductPrice giftProductPriceVAT maxSalePrice
  maxSalePriceVAT minInStockQuantity minSalePrice minSalePriceVAT outputTypeID priceOfStoreID salePrice salePriceVAT
  standardPrice standardPriceVAT storeID unevenPrice unevenPriceVAT`
const flags = 'isChangeConfirmed isConfirmed isDeleted isEdited isError isExist isSelected isStopped reviewedStatus'

const members = (names: string, value: null | 0 | false) =>
  names.split(/\s+/).map((name) => [name + 'Field', value] as const)

/** The members that the server's record of a price has beside the report itself, all empty, in the order of the alphabet. */
export const blankPriceReport = Object.fromEntries(
  [...members(texts, null), ...members(numbers, 0), ...members(flags, false)].sort(([a], [b]) => a.localeCompare(b)),
)
