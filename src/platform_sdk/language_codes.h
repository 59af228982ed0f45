/*
 * Builds two enums and their name tables from two macro lists, so that a code is written once and
 * its enumerator and its table entry cannot drift apart. Each user defines X for the shape it
 * needs, expands the list and undefines X again, which leaves the name free for the next one. The
 * two EnumEntriesOf overloads give the tables as constants, with names paired to numbers.
 * Countries carry their numbers in the list, while languages get theirs from their position in it.
 */
#pragma once
// Country codes with their ISO 3166-1 numbers, and the two-letter language codes in the order of
// the languages' English names.

// clang-format off
#define COUNTRY_CODES(X) \
  X(AF, 4) X(AL, 8) X(AQ, 10) X(DZ, 12) X(AS, 16) X(AD, 20) X(AO, 24) X(AG, 28) X(AZ, 31) \
  X(AR, 32) X(AU, 36) X(AT, 40) X(BS, 44) X(BH, 48) X(BD, 50) X(AM, 51) X(BB, 52) X(BE, 56) \
  X(BM, 60) X(BT, 64) X(BO, 68) X(BA, 70) X(BW, 72) X(BV, 74) X(BR, 76) X(BZ, 84) X(IO, 86) \
  X(SB, 90) X(VG, 92) X(BN, 96) X(BG, 100) X(MM, 104) X(BI, 108) X(BY, 112) X(KH, 116) \
  X(CM, 120) X(CA, 124) X(CV, 132) X(KY, 136) X(CF, 140) X(LK, 144) X(TD, 148) X(CL, 152) \
  X(CN, 156) X(TW, 158) X(CX, 162) X(CC, 166) X(CO, 170) X(KM, 174) X(YT, 175) X(CG, 178) \
  X(CD, 180) X(CK, 184) X(CR, 188) X(HR, 191) X(CU, 192) X(CY, 196) X(CZ, 203) X(BJ, 204) \
  X(DK, 208) X(DM, 212) X(DO, 214) X(EC, 218) X(SV, 222) X(GQ, 226) X(ET, 231) X(ER, 232) \
  X(EE, 233) X(FO, 234) X(FK, 238) X(GS, 239) X(FJ, 242) X(FI, 246) X(AX, 248) X(FR, 250) \
  X(GF, 254) X(PF, 258) X(TF, 260) X(DJ, 262) X(GA, 266) X(GE, 268) X(GM, 270) X(PS, 275) \
  X(DE, 276) X(GH, 288) X(GI, 292) X(KI, 296) X(GR, 300) X(GL, 304) X(GD, 308) X(GP, 312) \
  X(GU, 316) X(GT, 320) X(GN, 324) X(GY, 328) X(HT, 332) X(HM, 334) X(VA, 336) X(HN, 340) \
  X(HK, 344) X(HU, 348) X(IS, 352) X(IN, 356) X(ID, 360) X(IR, 364) X(IQ, 368) X(IE, 372) \
  X(IL, 376) X(IT, 380) X(CI, 384) X(JM, 388) X(JP, 392) X(KZ, 398) X(JO, 400) X(KE, 404) \
  X(KP, 408) X(KR, 410) X(KW, 414) X(KG, 417) X(LA, 418) X(LB, 422) X(LS, 426) X(LV, 428) \
  X(LR, 430) X(LY, 434) X(LI, 438) X(LT, 440) X(LU, 442) X(MO, 446) X(MG, 450) X(MW, 454) \
  X(MY, 458) X(MV, 462) X(ML, 466) X(MT, 470) X(MQ, 474) X(MR, 478) X(MU, 480) X(MX, 484) \
  X(MC, 492) X(MN, 496) X(MD, 498) X(ME, 499) X(MS, 500) X(MA, 504) X(MZ, 508) X(OM, 512) \
  X(NA, 516) X(NR, 520) X(NP, 524) X(NL, 528) X(CW, 531) X(AW, 533) X(SX, 534) X(BQ, 535) \
  X(NC, 540) X(VU, 548) X(NZ, 554) X(NI, 558) X(NE, 562) X(NG, 566) X(NU, 570) X(NF, 574) \
  X(NO, 578) X(MP, 580) X(UM, 581) X(FM, 583) X(MH, 584) X(PW, 585) X(PK, 586) X(PA, 591) \
  X(PG, 598) X(PY, 600) X(PE, 604) X(PH, 608) X(PN, 612) X(PL, 616) X(PT, 620) X(GW, 624) \
  X(TL, 626) X(PR, 630) X(QA, 634) X(RE, 638) X(RO, 642) X(RU, 643) X(RW, 646) X(BL, 652) \
  X(SH, 654) X(KN, 659) X(AI, 660) X(LC, 662) X(MF, 663) X(PM, 666) X(VC, 670) X(SM, 674) \
  X(ST, 678) X(SA, 682) X(SN, 686) X(RS, 688) X(SC, 690) X(SL, 694) X(SG, 702) X(SK, 703) \
  X(VN, 704) X(SI, 705) X(SO, 706) X(ZA, 710) X(ZW, 716) X(ES, 724) X(SS, 728) X(SD, 729) \
  X(EH, 732) X(SR, 740) X(SJ, 744) X(SZ, 748) X(SE, 752) X(CH, 756) X(SY, 760) X(TJ, 762) \
  X(TH, 764) X(TG, 768) X(TK, 772) X(TO, 776) X(TT, 780) X(AE, 784) X(TN, 788) X(TR, 792) \
  X(TM, 795) X(TC, 796) X(TV, 798) X(UG, 800) X(UA, 804) X(MK, 807) X(EG, 818) X(GB, 826) \
  X(GG, 831) X(JE, 832) X(IM, 833) X(TZ, 834) X(US, 840) X(VI, 850) X(BF, 854) X(UY, 858) \
  X(UZ, 860) X(VE, 862) X(WF, 876) X(WS, 882) X(YE, 887) X(ZM, 894)

// The position of an entry is its number, so a new code put in the middle shifts those after it.
// For example, en is the 40th entry and has the value 40; one more code before it would make it
// 41, and numbers stored earlier would then mean other languages. The backslash must be the last
// character on each continued line, or the list ends there.
#define LANGUAGE_CODES(X) \
  X(ab) X(aa) X(af) X(ak) X(sq) X(am) X(ar) X(an) X(hy) X(as) X(av) X(ae) X(ay) X(az) X(bm) \
  X(ba) X(eu) X(be) X(bn) X(bi) X(bs) X(br) X(bg) X(my) X(ca) X(ch) X(ce) X(ny) X(zh) X(cv) \
  X(kw) X(co) X(cr) X(hr) X(cs) X(da) X(dv) X(nl) X(dz) X(en) X(eo) X(et) X(ee) X(fo) X(fj) \
  X(fi) X(fr) X(ff) X(gl) X(ka) X(de) X(el) X(gn) X(gu) X(ht) X(ha) X(he) X(hz) X(hi) X(ho) \
  X(hu) X(ia) X(id) X(ie) X(ga) X(ig) X(ik) X(io) X(is) X(it) X(iu) X(ja) X(jv) X(kl) X(kn) \
  X(kr) X(ks) X(kk) X(km) X(ki) X(rw) X(ky) X(kv) X(kg) X(ko) X(ku) X(kj) X(la) X(lb) X(lg) \
  X(li) X(ln) X(lo) X(lt) X(lu) X(lv) X(gv) X(mk) X(mg) X(ms) X(ml) X(mt) X(mi) X(mr) X(mh) \
  X(mn) X(na) X(nv) X(nd) X(ne) X(ng) X(nb) X(nn) X(no) X(ii) X(nr) X(oc) X(oj) X(cu) X(om) \
  X(or_) X(os) X(pa) X(pi) X(fa) X(pl) X(ps) X(pt) X(qu) X(rm) X(rn) X(ro) X(ru) X(sa) X(sc) \
  X(sd) X(se) X(sm) X(sg) X(sr) X(gd) X(sn) X(si) X(sk) X(sl) X(so) X(st) X(es) X(su) X(sw) \
  X(ss) X(sv) X(ta) X(te) X(tg) X(th) X(ti) X(bo) X(tk) X(tl) X(tn) X(to) X(tr) X(ts) X(tt) \
  X(tw) X(ty) X(ug) X(uk) X(ur) X(uz) X(ve) X(vi) X(vo) X(wa) X(cy) X(wo) X(fy) X(xh) X(yi) \
  X(yo) X(za) X(zu)
// clang-format on

namespace vyrex {

// The values have gaps and do not start at 0, so they cannot serve as array indexes, and a
// zero-initialized CountryCode matches no enumerator.
enum class CountryCode : int {
#define X(name, number) name = number,
  COUNTRY_CODES(X)
#undef X
};

enum class LanguageCode : int {
  // Takes the value 0, so the first listed language, ab, is 1. It is not in the list and therefore
  // has no entry in the name table below.
  None,
#define X(name) name,
  LANGUAGE_CODES(X)
#undef X
};

// The pointer parameter is never read: its type alone picks the overload for the enum. The size of
// the array follows from the list, so a new country needs no other change here. The entry for FR,
// for instance, becomes {"FR", 250}.
constexpr auto EnumEntriesOf(CountryCode*) {
  return std::to_array<engine::EnumEntry>({
#define X(name, number) {#name, number},
      COUNTRY_CODES(X)
#undef X
  });
}

namespace detail {
// "or" is a C++ keyword, so its enumerator has another name.
constexpr std::string_view LanguageName(std::string_view name) {
  // Cuts one trailing underscore: "or_" becomes "or", and "en" comes back as it is. The view
  // points into the characters it was given, which here are string literals and so last as long as
  // the program.
  return name.ends_with('_') ? name.substr(0, name.size() - 1) : name;
}
}  // namespace detail
constexpr auto EnumEntriesOf(LanguageCode*) {
  // The cast is needed because a scoped enum does not turn into an integer by itself, while the
  // country table gets plain numbers.
  return std::to_array<engine::EnumEntry>({
#define X(name) {detail::LanguageName(#name), static_cast<int64_t>(LanguageCode::name)},
      LANGUAGE_CODES(X)
#undef X
  });
}

}  // namespace vyrex
