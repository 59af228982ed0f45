/*
 * Lists the fields by which the chat records are read and fills in the little logic they have:
 * naming a group's type, building the full group's key and turning a lookup result into a group.
 */
#include "platform_sdk/chat/chat_models.h"

#include "platform_sdk/core/util.h"

namespace vyrex {

FIELDS(ChatPartnerInfoModel, PartnerPid, PartnerNickName, PartnerProfileType, PartnerProfile,
       ExtendParams)
FIELDS(ChatReceivedMessageModel, GroupType, GroupKey, Pid, NickName, ProfileType, Profile,
       ExtendParams, MessageType, Message, GroupListMessage, CreateDate)
FIELDS(MessageDetailInfo, IsMine, WriterPid, WriterNickName, WriterProfileType, WriterProfile,
       WriterExtendParams, ContentsType, Contents, CreateDate)
FIELDS(GetGroupDetailInfo, PartnerInfo, MessageList)
FIELDS(GroupInfo, GroupKey, PartnerPid, PartnerNickName, PartnerProfileType, PartnerProfile,
       PartnerExtendParams, IsNewMessage, LastMessageType, LastMessage, UpdateDate)

ChatReceivedMessageModel::eGroupType ChatReceivedMessageModel::GetGroupType() const {
  // The match is exact: "SC" gives SingleChat, while "sc", an empty text or an unknown code gives
  // None.
  if (GroupType == "FC") return eGroupType::FullChat;
  if (GroupType == "SC") return eGroupType::SingleChat;
  return GroupType == "AC" ? eGroupType::AdminChat : eGroupType::None;
}

std::string GroupInfo::FullChatGroupKey() { return "FullGroup_" + Util::TitleId(); }

// Check found.ResultNo first: after a failure ResultMsg holds an error text, which would become
// the GroupKey. Members not listed keep their defaults, so IsNewMessage is false and the last
// message empty.
GroupInfo::GroupInfo(const VyrexChatGetGroupKeyByPidResult& found)
    : GroupKey(found.ResultMsg),
      PartnerPid(found.ResultModel.PartnerPid),
      PartnerNickName(found.ResultModel.PartnerNickName),
      PartnerProfileType(found.ResultModel.PartnerProfileType),
      PartnerProfile(found.ResultModel.PartnerProfile),
      PartnerExtendParams(found.ResultModel.ExtendParams) {}

}  // namespace vyrex
