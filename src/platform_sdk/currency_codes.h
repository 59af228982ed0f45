/*
 * Defines the currency codes as an enum and as a table of names, both generated from the single
 * list CURRENCY_CODES. The list calls a macro X for each entry, and each use defines X in its own
 * way just before and removes it right after. A currency added to the list thus appears in both
 * places, and they can't drift apart. Numbers are written without the leading zeros of the
 * standard, because C++ reads those as octal: 036 would be 30, not the 36 of AUD.
 */
#pragma once
// Currency codes with their ISO 4217 numbers.

// clang-format off
#define CURRENCY_CODES(X) \
  X(AED, 784) X(AFN, 971) X(ALL, 8) X(AMD, 51) X(ANG, 532) X(AOA, 973) X(ARS, 32) X(AUD, 36) \
  X(AWG, 533) X(AZN, 944) X(BAM, 977) X(BBD, 52) X(BDT, 50) X(BGN, 975) X(BHD, 48) X(BIF, 108) \
  X(BMD, 60) X(BND, 96) X(BOB, 68) X(BOV, 984) X(BRL, 986) X(BSD, 44) X(BTN, 64) X(BWP, 72) \
  X(BYN, 933) X(BZD, 84) X(CAD, 124) X(CDF, 976) X(CHE, 947) X(CHF, 756) X(CHW, 948) X(CLF, 990) \
  X(CLP, 152) X(CNY, 156) X(COP, 170) X(COU, 970) X(CRC, 188) X(CUC, 931) X(CUP, 192) \
  X(CVE, 132) X(CZK, 203) X(DJF, 262) X(DKK, 208) X(DOP, 214) X(DZD, 12) X(EGP, 818) X(ERN, 232) \
  X(ETB, 230) X(EUR, 978) X(FJD, 242) X(FKP, 238) X(GBP, 826) X(GEL, 981) X(GHS, 936) \
  X(GIP, 292) X(GMD, 270) X(GNF, 324) X(GTQ, 320) X(GYD, 328) X(HKD, 344) X(HNL, 340) \
  X(HRK, 191) X(HTG, 332) X(HUF, 348) X(IDR, 360) X(ILS, 376) X(INR, 356) X(IQD, 368) \
  X(IRR, 364) X(ISK, 352) X(JMD, 388) X(JOD, 400) X(JPY, 392) X(KES, 404) X(KGS, 417) \
  X(KHR, 116) X(KMF, 174) X(KPW, 408) X(KRW, 410) X(KWD, 414) X(KYD, 136) X(KZT, 398) \
  X(LAK, 418) X(LBP, 422) X(LKR, 144) X(LRD, 430) X(LSL, 426) X(LYD, 434) X(MAD, 504) \
  X(MDL, 498) X(MGA, 969) X(MKD, 807) X(MMK, 104) X(MNT, 496) X(MOP, 446) X(MRU, 929) \
  X(MUR, 480) X(MVR, 462) X(MWK, 454) X(MXN, 484) X(MXV, 979) X(MYR, 458) X(MZN, 943) \
  X(NAD, 516) X(NGN, 566) X(NIO, 558) X(NOK, 578) X(NPR, 524) X(NZD, 554) X(OMR, 512) \
  X(PAB, 590) X(PEN, 604) X(PGK, 598) X(PHP, 608) X(PKR, 586) X(PLN, 985) X(PYG, 600) \
  X(QAR, 634) X(RON, 946) X(RSD, 941) X(RUB, 643) X(RWF, 646) X(SAR, 682) X(SBD, 90) X(SCR, 690) \
  X(SDG, 938) X(SEK, 752) X(SGD, 702) X(SHP, 654) X(SLE, 925) X(SLL, 694) X(SOS, 706) \
  X(SRD, 968) X(SSP, 728) X(STN, 930) X(SVC, 222) X(SYP, 760) X(SZL, 748) X(THB, 764) \
  X(TJS, 972) X(TMT, 934) X(TND, 788) X(TOP, 776) X(TRY, 949) X(TTD, 780) X(TWD, 901) \
  X(TZS, 834) X(UAH, 980) X(UGX, 800) X(USD, 840) X(USN, 997) X(UYI, 940) X(UYU, 858) \
  X(UYW, 927) X(UZS, 860) X(VED, 926) X(VES, 928) X(VND, 704) X(VUV, 548) X(WST, 882) \
  X(XAF, 950) X(XAG, 961) X(XAU, 959) X(XBA, 955) X(XBB, 956) X(XBC, 957) X(XBD, 958) \
  X(XCD, 951) X(XDR, 960) X(XOF, 952) X(XPD, 964) X(XPF, 953) X(XPT, 962) X(XSU, 994) \
  X(XTS, 963) X(XUA, 965) X(XXX, 999) X(YER, 886) X(ZAR, 710) X(ZMW, 967) X(ZWL, 932)
// clang-format on

namespace vyrex {

// X(USD, 840) becomes USD = 840, so a cast to int gives the ISO number directly.
enum class CurrencyCode : int {
#define X(name, number) name = number,
  CURRENCY_CODES(X)
#undef X
};

// The pointer is never read; its type merely selects this overload among those for other enums.
// #name turns the identifier into text, so USD yields the entry {"USD", 840}.
constexpr auto EnumEntriesOf(CurrencyCode*) {
  return std::to_array<engine::EnumEntry>({
#define X(name, number) {#name, number},
      CURRENCY_CODES(X)
#undef X
  });
}

}  // namespace vyrex
